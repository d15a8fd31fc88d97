export { AIMemoryPage as default } from '@/ai/memory/ai-memory-page';
