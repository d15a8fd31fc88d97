import { REFER_HEADER } from '@/affiliate/refer-kit';
import { ChatPage } from './chat-page';
import { useAffiliateAIChat, useAffiliateAIConversations, useAffiliateAIMessages } from './queries';
import { useTalk } from './use-talk';

/** Where affiliates ask about referrals, commissions and their wallet. */
export function AffiliateAIChatPage() {
  const conversations = useAffiliateAIConversations();
  const { mutateAsync } = useAffiliateAIChat();
  const talk = useTalk({
    place: 'referrals',
    conversations: conversations.data,
    ask: (question, conversation_id) => mutateAsync({ question, conversation_id }),
    failed: 'Could not reach the affiliate assistant. Try again shortly.',
  });
  return (
    <ChatPage
      talk={talk}
      conversations={conversations}
      messages={useAffiliateAIMessages(talk.conversation ?? 0)}
      header={REFER_HEADER}
      title="Affiliate Help"
      label="Ask about Refer & Earn"
      emptyText="Ask about Refer & Earn, commissions, sharing, or wallet withdrawals."
    />
  );
}
