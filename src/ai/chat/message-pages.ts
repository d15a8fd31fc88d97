import type { InfiniteData } from '@tanstack/react-query';
import type { AIChatReply, AIMessagePage } from '@/records/assistant';

/** The messages of a conversation, page by page from its end backwards. */
export type ChatMessages = InfiniteData<AIMessagePage, number | null>;

/** Shows a question and its answer at the end of their conversation, before that is loaded again. */
export function mergeChatMessagesCache(known: ChatMessages | undefined, reply: AIChatReply): ChatMessages {
  const { user_message, message } = reply;
  const added = [...(user_message?.id ? [user_message] : []), ...(message ? [message] : [])];
  const [end, ...earlier] = known?.pages ?? [];
  if (!added.length) return known ?? { pages: [], pageParams: [] };
  if (!known || !end) {
    const next_before_id = Math.min(...added.map(({ id }) => id));
    return { pages: [{ results: added, has_more: true, next_before_id }], pageParams: [null] };
  }
  const fresh = added.filter(({ id }) => !end.results.some((one) => one.id === id));
  return { ...known, pages: [{ ...end, results: [...end.results, ...fresh] }, ...earlier] };
}
