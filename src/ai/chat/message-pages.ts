import { type InfiniteData, replaceEqualDeep } from '@tanstack/react-query';
import type { AIChatReply, AIMessage, AIMessagePage } from '@/records/assistant';

/** A conversation as far as it was read, page by page from its end backwards. */
export type ChatMessages = InfiniteData<AIMessagePage, number | null>;

const firstId = (messages: AIMessage[]) => Math.min(...messages.map(({ id }) => id));

/** Puts a question and its answer at the end of a conversation, before that is read anew. */
export function mergeChatMessagesCache(known: ChatMessages | undefined, reply: AIChatReply): ChatMessages {
  const { user_message, message } = reply;
  const told = [...(user_message?.id ? [user_message] : []), ...(message ? [message] : [])];
  const [end, ...earlier] = known?.pages ?? [];
  if (!told.length) return known ?? { pages: [], pageParams: [] };
  if (!known || !end) {
    return { pages: [{ results: told, has_more: true, next_before_id: firstId(told) }], pageParams: [null] };
  }
  const fresh = told.filter(({ id }) => !end.results.some((one) => one.id === id));
  return { ...known, pages: [{ ...end, results: [...end.results, ...fresh] }, ...earlier] };
}

/** Only the end of a conversation is read anew. What was read before it stays, unless there may be a gap between them. */
export function keepEarlier(known: ChatMessages | undefined, fresh: ChatMessages): ChatMessages {
  const [end] = fresh.pages;
  const [knownEnd, ...earlier] = known?.pages ?? [];
  if (!known || !knownEnd || !end?.has_more || fresh.pages.length > 1) return replaceEqualDeep(known, fresh);
  const first = firstId(end.results);
  if (knownEnd.results.every(({ id }) => id < first)) return fresh;
  const before = knownEnd.results.filter(({ id }) => id < first);
  const furthest = firstId(knownEnd.results) > first ? end : knownEnd;
  const joined = { ...furthest, results: [...before, ...end.results] };
  return replaceEqualDeep(known, { ...known, pages: [joined, ...earlier] });
}
