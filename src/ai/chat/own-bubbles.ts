/*
 * Turns unanswered questions into bubbles that stand beside the stored messages. Each gives its
 * text, unless the messages already hold it, and the reason if it failed.
 */
import { isNetworkError, UnsentError } from '@/core/requests/api-error';
import type { AIMessage } from '@/records/assistant';
import type { ChatBubbleMessage } from '../transcript/chat-items';
import type { AskedQuestion } from './queries';
import { findAmong } from './questions';

function reasonOf(error: unknown, fallback: string): string {
  // An `UnsentError` is left out here, since that question can't have arrived.
  if (isNetworkError(error) && !(error instanceof UnsentError)) {
    return 'No answer came. Ask again: if your question has arrived, you get its answer.';
  }
  const message = error instanceof Error ? error.message.trim() : '';
  if (/OPENAI|API_KEY/.test(message)) return 'The AI assistant is unavailable right now. Try again shortly.';
  return message || fallback;
}

/** What the backend doesn't have yet: questions on their way, and why one got no answer. */
export function ownBubbles(unanswered: AskedQuestion[], messages: AIMessage[], fallback: string): ChatBubbleMessage[] {
  // They come last, also where the phone's clock is slow.
  const end = Math.max(0, ...messages.map(({ created_at }) => Date.parse(created_at ?? '') || 0));
  return unanswered.flatMap((question, index) => {
    const { askedAt, text, error } = question;
    // Steps of two leave room for each error right after its question. With the last message at
    // 1000 and two questions asked at 900, the questions get 1001 and 1003, their errors 1002 and
    // 1004.
    const time = Math.max(askedAt, end + 1 + 2 * index);
    const at = (moment: number) => new Date(moment).toISOString();
    const asked = { id: `local-u-${askedAt}`, role: 'user', content: text, created_at: at(time) } as const;
    const failed = {
      id: `local-e-${askedAt}`,
      role: 'assistant',
      content: reasonOf(error, fallback),
      created_at: at(time + 1),
    } as const;
    return [...(findAmong(messages, question) ? [] : [asked]), ...(error ? [failed] : [])];
  });
}
