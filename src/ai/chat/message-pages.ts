/*
 * Lets an answer show before its conversation is reloaded, by building new cached pages and
 * leaving the old ones unchanged.
 */
import type { InfiniteData } from '@tanstack/react-query';
import type { AIChatReply, AIMessagePage } from '@/records/assistant';

/** Newest page first. */
export type ChatMessages = InfiniteData<AIMessagePage, number | null>;

/** Adds a question and its answer to the cached conversation, which is reloaded later. */
export function mergeChatMessagesCache(known: ChatMessages | undefined, reply: AIChatReply): ChatMessages {
  const { user_message, message } = reply;
  const added = [...(user_message?.id ? [user_message] : []), ...(message ? [message] : [])];
  const [end, ...earlier] = known?.pages ?? [];
  if (!added.length) return known ?? { pages: [], pageParams: [] };
  if (!known || !end) {
    // Older messages may exist, so paging goes on below the lowest number: 9, for messages 9 and
    // 10.
    const next_before_id = Math.min(...added.map(({ id }) => id));
    return { pages: [{ results: added, has_more: true, next_before_id }], pageParams: [null] };
  }
  // Only the newest page is searched for duplicates.
  const fresh = added.filter(({ id }) => !end.results.some((one) => one.id === id));
  return { ...known, pages: [{ ...end, results: [...end.results, ...fresh] }, ...earlier] };
}
