import { useState } from 'react';
import { ApiError, isNoReply } from '@/core/requests/api-error';
import type { AIConversation, AIMessage } from '@/records/assistant';
import type { AskedQuestion, Questions } from './queries';
import { findAmong } from './questions';

/** A conversation in which nothing was asked yet. */
const NEW = 0;

interface TalkOptions {
  /** Somewhere else another conversation is open. */
  place: string;
  /** The store that they are about. None: all stores, or no business at all. */
  store: number | null;
  /** All that the user has, once they are known. */
  conversations: AIConversation[] | undefined;
  questions: Questions;
}

const lastId = (those: { id: number }[] = []) => Math.max(0, ...those.map(({ id }) => id));

/**
 * Which conversation is open, and what was asked in it. An answer belongs to its question, wherever the user is by the
 * time that it comes: it opens nothing.
 */
export function useTalk({ place, store, conversations, questions }: TalkOptions) {
  const [chosen, setChosen] = useState<{ place: string; id: number }>();
  const open = (id: number) => setChosen({ place, id });
  const kept = conversations?.filter((one) => (one.store ?? null) === store);
  const asked = questions.asked.filter((question) => question.store === store);

  // Whoever comes back finds the conversation in which they have asked last, also if the app has ended meanwhile.
  const latest = kept && (asked.at(-1)?.conversation ?? kept[0]?.id ?? NEW);
  const id = chosen?.place === place ? chosen.id : latest;

  const begun = asked.find(({ conversation, reply }) => conversation === id && reply)?.reply;
  const conversation = id && id < 0 && begun ? begun.conversation_id : id;
  const own = asked.filter((question) => question.conversation === conversation);
  const lastOfEach = new Map(asked.map((question) => [question.conversation, question]));

  const ask = (to: number, after: number, text: string) =>
    questions.ask({ conversation: to, store, text, after, askedAt: Date.now() });
  const askAnew = (text: string, to = -Date.now()) => {
    open(to);
    ask(to, lastId(conversations), text);
  };
  return {
    /** Stays the same when a new conversation gets its number from the backend. */
    id,
    /** That number: none while it isn't known which one is open, and below 1 as long as the backend has none. */
    conversation,
    open,
    openNew: () => open(NEW),
    /** Also those in which nothing but an unanswered question stands. */
    conversations: kept && [...[...lastOfEach.values()].filter(isUnsent).map(asConversation), ...kept],
    /** The last one may also come from an earlier start of the app, or from another phone. */
    unanswered(messages: AIMessage[]): AskedQuestion[] {
      const since = own.slice(own.findLastIndex(({ reply }) => reply) + 1);
      const missing = since.filter((question) => !findAmong(messages, question)?.message);
      const last = messages.find(({ id }) => id === lastId(messages));
      if (missing.length || last?.role !== 'user' || !conversation) return missing;
      const { id: number, content: text, created_at } = last;
      const askedAt = Date.parse(created_at ?? '') || number;
      const error = new ApiError('No answer');
      return [{ conversation, store, text, after: number - 1, askedAt, error, isPending: false }];
    },
    askAnew,
    askHere(text: string, messages: AIMessage[]) {
      if (!id || !conversation || conversation < 0) return askAnew(text, id || undefined);
      open(id);
      ask(conversation, lastId(messages), text);
    },
    askAgain({ isPending, error, reply, ...question }: AskedQuestion) {
      if (id) open(id);
      questions.ask({ ...question, isRepeat: true, isAwaited: isNoReply(error) });
    },
  };
}

export type Talk = ReturnType<typeof useTalk>;

const isUnsent = ({ conversation, reply }: AskedQuestion) => conversation < 0 && !reply;

const asConversation = ({ conversation, text, askedAt }: AskedQuestion): AIConversation => ({
  id: conversation,
  title: text,
  updated_at: new Date(askedAt).toISOString(),
});
