/*
 * Checks the merge of a reply into an empty cache, and into one of two pages that already holds
 * the question.
 */
import type { AIMessage } from '@/records/assistant';
import { mergeChatMessagesCache } from './message-pages';

/**
 * Odd numbers are the user's, even ones the assistant's.
 */
const message = (id: number): AIMessage => ({ id, role: id % 2 ? 'user' : 'assistant', content: `${id}` });

test('a reply joins the end of its conversation', () => {
  const reply = { conversation_id: 1, user_message: message(9), message: message(10) };
  const begun = mergeChatMessagesCache(undefined, reply);
  expect(begun).toEqual({
    pages: [{ results: [message(9), message(10)], has_more: true, next_before_id: 9 }],
    pageParams: [null],
  });

  const earlier = { results: [message(4), message(5)], has_more: false, next_before_id: null };
  const end = { results: [message(8), message(9)], has_more: true, next_before_id: 8 };
  const joined = mergeChatMessagesCache({ pages: [end, earlier], pageParams: [null, 8] }, reply);
  // Message 9 is not doubled, 10 joins the newest page, and the earlier page stays as it was.
  expect(joined.pages).toEqual([{ ...end, results: [message(8), message(9), message(10)] }, earlier]);
});
