export { AffiliateAIChatPage as default } from '@/ai/chat/affiliate-ai-chat-page';
