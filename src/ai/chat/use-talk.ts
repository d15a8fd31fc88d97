import { useState } from 'react';
import type { AIConversation, AIMessage } from '@/records/assistant';
import type { AskedQuestion, Questions } from './queries';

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
  const [chosen, setChosen] = useState({ place: '', id: NEW });
  const open = (id: number) => setChosen({ place, id });
  const kept = conversations?.filter((one) => (one.store ?? null) === store);
  const asked = questions.asked.filter((question) => question.store === store);

  // Whoever comes back finds the conversation in which they still wait for an answer.
  const last = asked.at(-1);
  if (chosen.place !== place && kept) open((last && !last.reply ? last.conversation : kept[0]?.id) ?? NEW);
  const id = chosen.place === place ? chosen.id : undefined;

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
    unanswered: own.slice(own.findLastIndex(({ reply }) => reply) + 1),
    askAnew,
    askHere: (text: string, messages: AIMessage[]) =>
      conversation && conversation > 0 ? ask(conversation, lastId(messages), text) : askAnew(text, id || undefined),
    askAgain: ({ isPending, error, reply, ...question }: AskedQuestion) =>
      questions.ask({ ...question, isRepeat: true }),
  };
}

export type Talk = ReturnType<typeof useTalk>;

const isUnsent = ({ conversation, reply }: AskedQuestion) => conversation < 0 && !reply;

const asConversation = ({ conversation, text, askedAt }: AskedQuestion): AIConversation => ({
  id: conversation,
  title: text,
  updated_at: new Date(askedAt).toISOString(),
});
