export { AIChatPage as default } from '@/ai/chat/ai-chat-page';
