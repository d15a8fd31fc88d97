export { AILayout as default } from '@/ai/ai-layout';
