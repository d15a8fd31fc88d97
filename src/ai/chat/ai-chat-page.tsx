import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useForgetting } from '@/core/cache/use-forgetting';
import { firstParam } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/workspace/site-context';
import { StateView } from '@/design/state-view';
import { Page } from '@/pages/page';
import { questionIdeas, useAssistantAccess } from '../access';
import { consumePendingAiPrompt } from '../pending-prompt';
import { aiKeys } from '../queries';
import { ChatPage } from './chat-page';
import { useAIChat, useAIConversations, useAIMessages } from './queries';
import { useTalk } from './use-talk';

/** Where somebody asks about their business: about the store in which they work, or about all of them. */
export function AIChatPage() {
  const params = useLocalSearchParams();
  const scope = firstParam(params.scope) === 'organization' ? 'organization' : 'store';
  const orgId = useSiteContext().orgId ?? 0;
  const { storeId, mayAsk, capabilities } = useAssistantAccess(scope);
  const isAllowed = mayAsk && capabilities.length > 0;
  const place = [orgId, scope, storeId, isAllowed, ...capabilities].join('|');

  const conversations = useAIConversations(orgId, isAllowed);
  const questions = useAIChat(orgId);
  const talk = useTalk({ place, store: storeId, conversations: conversations.data, questions });
  const messages = useAIMessages(orgId, talk.conversation, isAllowed);

  // Whoever may see other figures than before starts afresh.
  useForgetting(aiKeys.all(orgId), place);

  // A question from another page is asked at once. One in the address, which anybody can write, only fills the field.
  const ts = firstParam(params.ts);
  const isReady = !isAllowed || conversations.data !== undefined;
  const handedOver = useRef<string>(null);
  const takePrompt = useEffectEvent(() => {
    handedOver.current = consumePendingAiPrompt() ?? handedOver.current;
    if (!isReady || !handedOver.current) return;
    if (isAllowed) talk.askAnew(handedOver.current);
    handedOver.current = null;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each hand-over has a time of its own
  useEffect(takePrompt, [isReady, ts]);

  if (!isAllowed) {
    return (
      <Page
        title="AI Assistant"
        header={{ noBack: true, hideCart: true }}
        blocked={!mayAsk && 'You do not have permission to use the AI assistant.'}
      >
        <StateView
          icon="robot-off-outline"
          tone="neutral"
          title="Kelvaro AI is unavailable in this scope"
          description="Ask Kelvaro is shown only when this organization or store has an authorized Insights capability. Change to a permitted store or ask an administrator for the relevant Insights access."
        />
      </Page>
    );
  }
  return (
    <ChatPage
      talk={talk}
      conversations={conversations}
      messages={messages}
      title="AI Chat"
      label="Ask Kelvaro AI"
      emptyText="Ask about sales, expenses, stock, or what to do next. Answers use your organization's Kelvaro data."
      failed="The assistant could not be reached. Try again shortly."
      prompt={firstParam(params.prompt)?.trim()}
      ideas={questionIdeas(scope, capabilities)}
    />
  );
}
