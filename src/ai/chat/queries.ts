import {
  infiniteQueryOptions,
  type QueryKey,
  useInfiniteQuery,
  useMutationState,
  useQueryClient,
} from '@tanstack/react-query';
import { useGatedQuery } from '@/core/query-hooks';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useWrite } from '@/old/use-write';
import type { AIChatReply } from '@/records/assistant';
import { aiApi } from '../api';
import { affiliateAiKeys, aiKeys } from '../queries';
import { type ChatMessages, keepEarlier, mergeChatMessagesCache } from './message-pages';
import { askOnce, type Chat, type Question } from './questions';

type Id = number;
type KeptChat = Chat & { keys: { conversations: QueryKey; messages: (conversationId: Id) => QueryKey } };

const PAGE_SIZE = 30;

/** An answer may have come since, to a question that was asked before the app ended, or on another phone. */
const ALWAYS_ANEW = { staleTime: 0 };

const businessChat = (orgId: Id): KeptChat => ({
  keys: {
    conversations: aiKeys.conversations(orgId),
    messages: (id) => aiKeys.messages(orgId, id),
  },
  ask: (question, conversation_id, store_id) => aiApi.chat(orgId, { question, conversation_id, store_id }),
  conversations: (quiet) => aiApi.listConversations(orgId, quiet),
  messages: (id, before_id, quiet) => aiApi.listMessages(orgId, id, { before_id, limit: PAGE_SIZE }, quiet),
});

const affiliateChat: KeptChat = {
  keys: affiliateAiKeys,
  ask: (question, conversation_id) => aiApi.affiliateChat({ question, conversation_id }),
  conversations: aiApi.listAffiliateConversations,
  messages: (id, before_id, quiet) => aiApi.listAffiliateMessages(id, { before_id, limit: PAGE_SIZE }, quiet),
};

const useConversations = (chat: KeptChat, enabled: unknown) =>
  useGatedQuery({ ...ALWAYS_ANEW, queryKey: chat.keys.conversations, queryFn: () => chat.conversations(), enabled });

function useMessages(chat: KeptChat, conversationId: Id | undefined, enabled: boolean) {
  const id = conversationId ?? 0;
  const query = infiniteQueryOptions({
    ...ALWAYS_ANEW,
    queryKey: chat.keys.messages(id),
    queryFn: ({ pageParam }) => chat.messages(id, pageParam),
    initialPageParam: null as number | null,
    getNextPageParam: ({ has_more, next_before_id }) => (has_more ? next_before_id : null),
    structuralSharing: (known, fresh) => keepEarlier(known as ChatMessages | undefined, fresh as ChatMessages),
  });
  // Only the end is ever asked for anew.
  return useInfiniteQuery({ ...query, ...{ pages: 1 }, enabled: useAuthEnabled(id > 0 && enabled) });
}

/** A question and what came of it. It is known until the user signs out, whichever page is open. */
export type AskedQuestion = Question & { isPending: boolean; error: unknown; reply?: AIChatReply };

function useQuestions(chat: KeptChat) {
  const cache = useQueryClient();
  const mutationKey = [...chat.keys.conversations, 'asked'];
  const tries = useMutationState({
    filters: { mutationKey },
    select: ({ state }): AskedQuestion => ({
      ...(state.variables as Question),
      isPending: state.status === 'pending',
      error: state.error,
      reply: state.data as AIChatReply | undefined,
    }),
  });
  const { mutate } = useWrite({
    mutationKey,
    isRemembered: true,
    send: (question: Question) => askOnce(chat, question),
    patch: (cache, reply) =>
      cache.setQueryData<ChatMessages>(chat.keys.messages(reply.conversation_id), (known) =>
        mergeChatMessagesCache(known, reply),
      ),
    stale: [chat.keys.conversations],
  });
  const isLastTry = ({ askedAt }: Question, index: number) =>
    tries.findLastIndex((other) => other.askedAt === askedAt) === index;
  return {
    asked: tries.filter(isLastTry),
    /** A second tap on the same question may come before the first one shows. */
    ask(question: Question) {
      const isSame = (known: unknown) => (known as Question).askedAt === question.askedAt;
      if (!cache.isMutating({ mutationKey, predicate: ({ state }) => isSame(state.variables) })) mutate(question);
    },
  };
}

export type Questions = ReturnType<typeof useQuestions>;

export const useAIConversations = (orgId: Id, enabled = true) =>
  useConversations(businessChat(orgId), orgId && enabled);
export const useAIMessages = (orgId: Id, conversationId: Id | undefined, enabled = true) =>
  useMessages(businessChat(orgId), conversationId, Boolean(orgId) && enabled);
export const useAIChat = (orgId: Id) => useQuestions(businessChat(orgId));

export const useAffiliateAIConversations = (enabled = true) => useConversations(affiliateChat, enabled);
export const useAffiliateAIMessages = (conversationId: Id | undefined, enabled = true) =>
  useMessages(affiliateChat, conversationId, enabled);
export const useAffiliateAIChat = () => useQuestions(affiliateChat);
