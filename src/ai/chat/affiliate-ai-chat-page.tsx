import { REFER_HEADER } from '@/affiliate/refer-kit';
import { ChatPage } from './chat-page';
import { useAffiliateAIChat, useAffiliateAIConversations, useAffiliateAIMessages } from './queries';
import { useTalk } from './use-talk';

/** Where affiliates ask about referrals, commissions and their wallet. */
export function AffiliateAIChatPage() {
  const conversations = useAffiliateAIConversations();
  const questions = useAffiliateAIChat();
  const talk = useTalk({ place: 'referrals', store: null, conversations: conversations.data, questions });
  const messages = useAffiliateAIMessages(talk.conversation);
  return (
    <ChatPage
      talk={talk}
      conversations={conversations}
      messages={messages}
      header={REFER_HEADER}
      title="Affiliate Help"
      label="Ask about Refer & Earn"
      emptyText="Ask about Refer & Earn, commissions, sharing, or wallet withdrawals."
      failed="Could not reach the affiliate assistant. Try again shortly."
    />
  );
}
