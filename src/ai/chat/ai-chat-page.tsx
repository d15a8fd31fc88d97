import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { useReloadOnChange } from '@/core/cache/use-cache-cleanup';
import { usePermissions } from '@/core/permissions/use-permissions';
import { firstParam } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { StateView } from '@/design/states/state-view';
import { Page } from '@/pages/page';
import { questionIdeas, useAssistantAccess } from '../access';
import { consumePendingAiPrompt } from '../pending-prompt';
import { aiKeys } from '../queries';
import { ChatPage } from './chat-page';
import { useAIChat, useAIConversations, useAIMessages } from './queries';
import { useConversation } from './use-conversation';

/** Answers questions about the current store or the whole organization. */
export function AIChatPage() {
  const scope = firstParam(useLocalSearchParams().scope) === 'organization' ? 'organization' : 'store';
  const orgId = useSiteContext().orgId ?? 0;
  const { storeId, mayAsk, capabilities } = useAssistantAccess(scope);
  const isAllowed = mayAsk && capabilities.length > 0;
  const access = [orgId, scope, storeId, isAllowed, ...capabilities].join('|');

  // Stored answers may contain figures that the user may no longer see.
  useReloadOnChange(aiKeys.all(orgId), access);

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
  // The open conversation belongs to its store and to what the user may see there.
  return <Chat key={access} orgId={orgId} storeId={storeId} ideas={questionIdeas(scope, capabilities)} />;
}

interface ChatProps {
  orgId: number;
  /** Null for the whole organization. */
  storeId: number | null;
  ideas: string[];
}

function Chat({ orgId, storeId, ideas }: ChatProps) {
  const params = useLocalSearchParams();
  const site = useSiteContext();
  const { can } = usePermissions();
  const all = useAIConversations(orgId);
  const conversations = { ...all, data: all.data?.filter(({ store }) => (store ?? null) === storeId) };
  const { mutateAsync } = useAIChat(orgId);
  const chat = useConversation({
    conversations: conversations.data,
    ask: (question, conversation_id) => mutateAsync({ question, conversation_id, store_id: storeId }),
    failed: 'The assistant could not be reached. Try again shortly.',
  });

  // Asks the question of another page at once. One in the address may be a stranger's, so it only fills the field.
  const askPendingPrompt = useEffectEvent(() => {
    if (chat.isSending) return;
    const prompt = consumePendingAiPrompt();
    if (prompt) chat.askInNewChat(prompt);
  });
  const ts = firstParam(params.ts);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `ts` is new for each question of another page
  useEffect(askPendingPrompt, [ts, chat.isSending]);

  return (
    <ChatPage
      chat={chat}
      conversations={conversations}
      messages={useAIMessages(orgId, chat.conversation ?? 0)}
      blocked={!can('use_ai_chat', site.storeId) && 'You do not have permission to use the AI assistant.'}
      title="AI Chat"
      label="Ask Kelvaro AI"
      emptyText="Ask about sales, expenses, stock, or what to do next. Answers use your organization's Kelvaro data."
      prompt={firstParam(params.prompt)?.trim()}
      ideas={ideas}
    />
  );
}
