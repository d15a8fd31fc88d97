export { AffiliateAIScreen as default } from '@/ai/chat/affiliate-ai-chat-page';
