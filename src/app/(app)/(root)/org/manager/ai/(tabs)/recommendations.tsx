export { AIRecommendationsPage as default } from '@/ai/tips/ai-recommendations-page';
