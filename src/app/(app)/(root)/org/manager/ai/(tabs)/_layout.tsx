export { AITabsLayout as default } from '@/ai/ai-layout';
