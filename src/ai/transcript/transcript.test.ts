import {
  buildListItems,
  type ChatBubbleMessage,
  dateLabel,
  newestId,
  timeLabel,
  toChatBubbleMessages,
} from './chat-items';

const TODAY = '2026-05-09';
const message = (id: string, created_at?: string): ChatBubbleMessage => ({ id, role: 'user', content: id, created_at });

test('messages are sorted by time, with a heading for each day', () => {
  const messages = [
    message('9', '2026-05-09T08:00:00'),
    message('12', '2026-05-09T08:00:00'),
    message('7', '2026-05-08T23:59:00'),
    message('5', '2026-01-02T10:00:00'),
    message('3', '2025-12-31T10:00:00'),
    message('4', '2025-12-31T11:00:00'),
    message('no time'),
    message('no date', 'soon'),
  ];
  const shown = buildListItems(messages, TODAY).map((item) => (item.kind === 'date' ? item.label : item.message.id));
  expect(shown).toEqual([
    'no date',
    'no time',
    'Dec 31, 2025',
    '3',
    '4',
    'Fri, Jan 2',
    '5',
    'Yesterday',
    '7',
    'Today',
    '12',
    '9',
  ]);
  expect(newestId(messages)).toBe('9');
  expect(newestId([message('b'), message('a')])).toBe('b');
  expect(newestId([])).toBe('');
});

test.each([
  ['2026-05-09T00:05:00', 'Today', '12:05 AM'],
  ['2026-05-08T13:30:00', 'Yesterday', '1:30 PM'],
  ['2026-03-01T12:00:00', 'Sun, Mar 1', '12:00 PM'],
  ['2025-05-09T09:07:00', 'May 9, 2025', '9:07 AM'],
  ['never', '', ''],
  [undefined, '', ''],
])('%s is %s, %s', (time, day, hour) => {
  expect(dateLabel(time, TODAY)).toBe(day);
  expect(timeLabel(time)).toBe(hour);
});

test('stored messages become bubbles, with their evidence if it is a list', () => {
  const evidence = [{ source: 'sales', metric: 'total', label: 'Sold', value: 5 }];
  const stored = { id: 12, role: 'assistant', content: '**5**', created_at: '2026-05-09T08:00:00Z' } as const;
  expect(
    toChatBubbleMessages([
      { ...stored, metadata: { evidence } },
      { ...stored, metadata: { evidence: 'none' as never } },
      { id: 1, role: 'user', content: 'How many?' },
    ]),
  ).toEqual([
    { ...stored, id: '12', evidence },
    { ...stored, id: '12' },
    { id: '1', role: 'user', content: 'How many?' },
  ]);
});
