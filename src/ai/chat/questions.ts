import { ApiError, isNetworkError, isTurnedAway, toNoReply, UnsentError } from '@/core/requests/api-error';
import { getSessionGeneration } from '@/core/requests/session';
import { withTimeLimit } from '@/core/with-time-limit';
import type { AIChatReply, AIConversation, AIMessage, AIMessagePage } from '@/records/assistant';

// The backend knows no key for a question, and would answer it twice if it came twice. So whenever one got no answer,
// the conversation is read first: the answer may be there.

/** Somewhere to ask the assistant: about a business, or about one's referrals. */
export interface Chat {
  ask: (question: string, conversationId: number | null, storeId: number | null) => Promise<AIChatReply>;
  conversations: (quiet?: typeof QUIET) => Promise<AIConversation[]>;
  messages: (conversationId: number, beforeId?: number | null, quiet?: typeof QUIET) => Promise<AIMessagePage>;
}

/** For a look at what came of a question: by then its asker may be elsewhere, and is told beside the question. */
const QUIET = { quiet: 'all' } as const;

export interface Question {
  /** The conversation in which it is asked. One that begins with it has a number below zero. */
  conversation: number;
  /** None: about all stores. */
  store: number | null;
  text: string;
  /** Tells it from others: asked once more, it is the same one. */
  askedAt: number;
  /** The last message that was there before it, or the last conversation, where it begins one. */
  after: number;
  isRepeat?: boolean;
  /** Its last try got no reply, so that the backend may still be at work on it. */
  isAwaited?: boolean;
}

type Asked = Pick<Question, 'conversation' | 'text' | 'after'>;

/** The question among the messages of its conversation, and its answer. It may have been asked anew. */
export function findAmong(messages: AIMessage[], { conversation, text, after }: Asked) {
  const since = messages.filter(({ id }) => conversation < 0 || id > after).sort((a, b) => a.id - b.id);
  const at = since.findLastIndex(({ role, content }) => role === 'user' && content === text);
  const next = since[at + 1];
  return at < 0 ? undefined : { user_message: since[at], message: next?.role === 'assistant' ? next : undefined };
}

async function findReply(chat: Chat, question: Question): Promise<AIChatReply | undefined> {
  const { conversation, after } = question;
  const places =
    conversation > 0
      ? [conversation]
      : (await chat.conversations(QUIET)).map(({ id }) => id).filter((id) => id > after);
  for (const conversation_id of places) {
    const found = findAmong((await chat.messages(conversation_id, null, QUIET)).results, question);
    if (found) return { conversation_id, ...found };
  }
  return undefined;
}

/** Far longer than an answer takes. A line that died without a word would keep its question waiting for ever. */
const ANSWER_LIMIT_MS = 90_000;

const NOT_YET = 'Your question has arrived, but there is no answer yet. Try again in a moment.';

/** Asks once, however often it is tried. */
export async function askOnce(chat: Chat, question: Question): Promise<AIChatReply> {
  const { conversation, store, text, isRepeat, isAwaited } = question;
  const session = getSessionGeneration();
  const earlier = isRepeat ? await findReply(chat, question) : undefined;
  if (earlier?.message) return earlier;
  if (earlier && isAwaited) throw new Error(NOT_YET);
  try {
    const place = conversation > 0 ? conversation : earlier?.conversation_id;
    const asked = chat.ask(text, place ?? null, store);
    const reply = await withTimeLimit(asked, ANSWER_LIMIT_MS);
    if (!reply?.conversation_id) throw new ApiError('The reply names no conversation');
    return reply;
  } catch (error) {
    // Whoever has signed in since has conversations of their own.
    const isOver = isTurnedAway(error) || error instanceof UnsentError || session !== getSessionGeneration();
    const late = isOver ? undefined : await findReply(chat, question).catch(() => undefined);
    if (late?.message) return late;
    throw isNetworkError(error) && !isOver ? toNoReply(error) : error;
  }
}
