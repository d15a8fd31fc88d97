/*
 * Joins the affiliate assistant's queries to the shared chat page. The stored conversations and a
 * way to ask go into `useConversation`, and the conversation it holds open decides which messages
 * are loaded.
 */
import { REFER_HEADER } from '@/affiliate/refer-kit';
import { ChatPage } from './chat-page';
import { useAffiliateAIChat, useAffiliateAIConversations, useAffiliateAIMessages } from './queries';
import { useConversation } from './use-conversation';

/** Answers affiliates' questions about referrals, commissions and the wallet. */
export function AffiliateAIChatPage() {
  const conversations = useAffiliateAIConversations();
  const { mutateAsync } = useAffiliateAIChat();
  const chat = useConversation({
    conversations: conversations.data,
    ask: (question, conversation_id) => mutateAsync({ question, conversation_id }),
    failed: 'Could not reach the affiliate assistant. Try again shortly.',
  });
  // With no open conversation the messages are asked for under 0, which keeps their query switched
  // off.
  return (
    <ChatPage
      chat={chat}
      conversations={conversations}
      messages={useAffiliateAIMessages(chat.conversation ?? 0)}
      header={REFER_HEADER}
      title="Affiliate Help"
      label="Ask about Refer & Earn"
      emptyText="Ask about Refer & Earn, commissions, sharing, or wallet withdrawals."
    />
  );
}
