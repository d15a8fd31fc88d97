import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { useForgetting } from '@/core/cache/use-forgetting';
import { usePermissions } from '@/core/permissions/use-permissions';
import { firstParam } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/workspace/site-context';
import { StateView } from '@/design/state-view';
import { Page } from '@/pages/page';
import { questionIdeas, useAssistantAccess } from '../access';
import { consumePendingAiPrompt } from '../pending-prompt';
import { aiKeys } from '../queries';
import { ChatPage } from './chat-page';
import { useAIChat, useAIConversations, useAIMessages } from './queries';
import { useConversation } from './use-conversation';

/** Answers questions about the current store or the whole organization. */
export function AIChatPage() {
  const params = useLocalSearchParams();
  const scope = firstParam(params.scope) === 'organization' ? 'organization' : 'store';
  const site = useSiteContext();
  const orgId = site.orgId ?? 0;
  const { can } = usePermissions();
  const { storeId, mayAsk, capabilities } = useAssistantAccess(scope);
  const isAllowed = mayAsk && capabilities.length > 0;
  const place = [orgId, scope, storeId, isAllowed, ...capabilities].join('|');

  const all = useAIConversations(orgId, isAllowed);
  const conversations = { ...all, data: all.data?.filter(({ store }) => (store ?? null) === storeId) };
  const { mutateAsync } = useAIChat(orgId);
  const chat = useConversation({
    place,
    conversations: conversations.data,
    ask: (question, conversation_id) => mutateAsync({ question, conversation_id, store_id: storeId }),
    failed: 'The assistant could not be reached. Try again shortly.',
  });
  const messages = useAIMessages(orgId, chat.conversation ?? 0, isAllowed);

  // Stored answers may contain figures that the user may no longer see.
  useForgetting(aiKeys.all(orgId), place);

  // Asks the question of another page at once. One in the address may be a stranger's, so it only fills the field.
  const askHandedOver = useEffectEvent(() => {
    if (chat.isSending) return;
    const prompt = consumePendingAiPrompt();
    if (prompt && isAllowed) chat.askInNewChat(prompt);
  });
  const ts = firstParam(params.ts);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each hand-over has a time of its own
  useEffect(askHandedOver, [ts, chat.isSending]);

  if (!isAllowed) {
    return (
      <Page title="AI Assistant" header={{ noBack: true, hideCart: true }}>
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
      chat={chat}
      conversations={conversations}
      messages={messages}
      blocked={!can('use_ai_chat', site.storeId) && 'You do not have permission to use the AI assistant.'}
      title="AI Chat"
      label="Ask Kelvaro AI"
      emptyText="Ask about sales, expenses, stock, or what to do next. Answers use your organization's Kelvaro data."
      prompt={firstParam(params.prompt)?.trim()}
      ideas={questionIdeas(scope, capabilities)}
    />
  );
}
