import type { AIMessage, AIMessagePage } from '@/records/assistant';
import { keepEarlier, mergeChatMessagesCache } from './message-pages';

const message = (id: number): AIMessage => ({ id, role: id % 2 ? 'user' : 'assistant', content: `${id}` });
const page = (first: number, last: number): AIMessagePage => ({
  results: Array.from({ length: last - first + 1 }, (_, index) => message(first + index)),
  has_more: first > 1,
  next_before_id: first > 1 ? first : null,
});
const read = (...pages: AIMessagePage[]) => ({ pages, pageParams: pages.map((_, index) => index || null) });
const idsOf = ({ pages }: { pages: AIMessagePage[] }) => pages.map(({ results }) => results.map(({ id }) => id));

test.each([
  [
    'the same as before',
    page(7, 9),
    [
      [7, 8, 9],
      [4, 5, 6],
    ],
    4,
  ],
  [
    'two more at the end',
    page(9, 11),
    [
      [7, 8, 9, 10, 11],
      [4, 5, 6],
    ],
    4,
  ],
  ['so many more that some were never read', page(11, 13), [[11, 12, 13]], 11],
  ['the whole conversation', page(1, 9), [[1, 2, 3, 4, 5, 6, 7, 8, 9]], null],
])('the end of a conversation is read anew: %s', (_, end, ids, next) => {
  const joined = keepEarlier(read(page(7, 9), page(4, 6)), read(end));
  expect(idsOf(joined)).toEqual(ids);
  expect(joined.pages.at(-1)?.next_before_id).toBe(next);
});

test('a reply joins the end of its conversation, whatever of it was read', () => {
  const reply = { conversation_id: 1, user_message: message(9), message: message(10) };
  expect(idsOf(mergeChatMessagesCache(read(page(7, 9), page(4, 6)), reply))).toEqual([
    [7, 8, 9, 10],
    [4, 5, 6],
  ]);
  const begun = mergeChatMessagesCache(undefined, reply);
  expect(begun).toEqual({ pages: [page(9, 10)], pageParams: [null] });
  // Its own beginning is known only once it is read.
  expect(idsOf(keepEarlier(begun, read(page(8, 10))))).toEqual([[8, 9, 10]]);
});
