/*
 * Gives both assistants the same hooks, for the list of conversations, the messages of one, and
 * asking. `useMessages` and `useChat` hold the shared part, and the exported hooks add the
 * requests and cache keys. A reply is merged into the cached messages of its conversation, and the
 * list of conversations counts as stale. Reading and merging must use the same key, or the answer
 * would land where no page looks.
 */
import { infiniteQueryOptions, type QueryKey, useInfiniteQuery } from '@tanstack/react-query';
import { useGatedQuery } from '@/core/query-hooks';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useWrite } from '@/core/use-write';
import type { AIChatReply, AIChatRequest, AIMessagePage } from '@/records/assistant';
import { aiApi } from '../api';
import { affiliateAiKeys, aiKeys } from '../queries';
import { type ChatMessages, mergeChatMessagesCache } from './message-pages';

const PAGE_SIZE = 30;

/**
 * `enabled` may be any value and is read as true or false, so callers can chain numbers: a
 * conversation of 0 switches the query off.
 */
type Messages = { queryKey: QueryKey; load: (beforeId: number | null) => Promise<AIMessagePage>; enabled: unknown };

function useMessages({ queryKey, load, enabled }: Messages) {
  const query = infiniteQueryOptions({
    queryKey,
    queryFn: ({ pageParam }) => load(pageParam),
    initialPageParam: null as number | null,
    // Null ends the paging. Otherwise the number becomes the `before_id` of the next, older page.
    getNextPageParam: ({ has_more, next_before_id }) => (has_more ? next_before_id : null),
  });
  return useInfiniteQuery({ ...query, enabled: useAuthEnabled(Boolean(enabled)) });
}

type Chat<Question> = {
  send: (question: Question) => Promise<AIChatReply>;
  conversations: QueryKey;
  messages: (conversationId: number) => QueryKey;
};

const useChat = <Question>({ send, conversations, messages }: Chat<Question>) =>
  useWrite({
    send,
    // Filed under the number in the reply, because a new conversation has none until the backend
    // answers.
    patch: (cache, reply) =>
      cache.setQueryData<ChatMessages>(messages(reply.conversation_id), (known) =>
        mergeChatMessagesCache(known, reply),
      ),
    stale: [conversations],
  });

export const useAIConversations = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: aiKeys.conversations(orgId),
    queryFn: () => aiApi.listConversations(orgId),
    enabled: orgId && enabled,
  });

export const useAIMessages = (orgId: number, conversationId: number, enabled = true) =>
  useMessages({
    queryKey: aiKeys.messages(orgId, conversationId),
    load: (before_id) => aiApi.listMessages(orgId, conversationId, { before_id, limit: PAGE_SIZE }),
    enabled: orgId && conversationId && enabled,
  });

export const useAIChat = (orgId: number) =>
  useChat({
    send: (question: AIChatRequest) => aiApi.chat(orgId, question),
    conversations: aiKeys.conversations(orgId),
    messages: (conversationId) => aiKeys.messages(orgId, conversationId),
  });

export const useAffiliateAIConversations = (enabled = true) =>
  useGatedQuery({
    queryKey: affiliateAiKeys.conversations,
    queryFn: () => aiApi.listAffiliateConversations(),
    enabled,
  });

export const useAffiliateAIMessages = (conversationId: number, enabled = true) =>
  useMessages({
    queryKey: affiliateAiKeys.messages(conversationId),
    load: (before_id) => aiApi.listAffiliateMessages(conversationId, { before_id, limit: PAGE_SIZE }),
    enabled: conversationId && enabled,
  });

/**
 * The spread works only while the keys are named `conversations` and `messages`, as `useChat`
 * expects.
 */
export const useAffiliateAIChat = () => useChat({ send: aiApi.affiliateChat, ...affiliateAiKeys });
