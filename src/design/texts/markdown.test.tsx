/*
 * Checks the Markdown view by rendering real source text and comparing what ends up on the screen.
 * The tree is flattened to one string in which a bar marks the end of a box, so a table of cases
 * can cover words and block structure together. Links are tested twice: by pressing a rendered
 * one, and by calling the address check directly.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { links } from '@/device/links';
import { Markdown } from './markdown';
import { isSafeMarkdownUrl, readMarkdown } from './read-markdown';

type Drawn = { type: string; children: (Drawn | string)[] | null } | string | null;
/**
 * Walks the rendered tree depth first. Strings are kept, arrays are joined without a separator,
 * and `null` gives an empty string, so nested texts run together: bold "You" and " sold" read as
 * "You sold".
 */
const textOf = (drawn: Drawn | Drawn[]): string => {
  if (typeof drawn === 'string') return drawn;
  if (Array.isArray(drawn)) return drawn.map(textOf).join('');
  const inside = textOf((drawn?.children ?? []) as Drawn[]);
  return drawn?.type === 'View' ? `${inside}|` : inside;
};
/** The texts of the drawn answer, with "|" after each box. */
const read = async (text: string) => {
  await render(<Markdown look="chat" tokens={readMarkdown(text)} />);
  // Boxes that end together would give several bars in a row. Squeezing them into one keeps the
  // expected strings independent of how deeply views are nested.
  return textOf(screen.toJSON() as Drawn).replace(/\|+/g, '|');
};

// The two tables take different paths: the narrow one is read cell by cell, while the one with
// five columns is too wide for the test window and repeats the heading before each value after the
// first.
test.each([
  ['**You** sold _5_ `KT-1`', 'You sold 5 KT-1|'],
  ['## Sales\nFirst\nsecond', 'SalesFirst\nsecond|'],
  ['3. Rice\n4. Beans\n   - brown\n   - white', '3.Rice|4.Beans•brown|•white|'],
  ['- [x] paid\n- [ ] sent', '☑paid|☐sent|'],
  ['> Restock\n\n---\n\n```js\na < b && c\n```', 'Restock|a < b && c|'],
  ['| Name | Left |\n|---|--:|\n| Tea | **4** |\n| Milk |', 'Name|Left|Tea|4|Milk|'],
  [
    '| Day | Revenue | Returned | Expenses | Profit |\n|---|---|---|---|---|\n| Monday | ₦1,450,000 | 0 | ₦1,000 | ₦9 |',
    'Monday|Revenue₦1,450,000|Returned0|Expenses₦1,000|Profit₦9|',
  ],
  ['Before ![a picture](https://a.test/p.png)after', 'Before after|'],
  ['Salt &amp; pepper&nbsp;&lt;5 &#8358;9 &constructor;', 'Salt & pepper\u00a0<5 ₦9 &constructor;|'],
  ['One<br>two <script>alert(1)</script>', 'One\ntwo <script>alert(1)</script>|'],
  ['<div onclick="x()">\nKept\n</div>', '<div onclick="x()">\nKept\n</div>|'],
  ['5*3*2 = 30 and 2 * 3 * 4', '5*3*2 = 30 and 2 * 3 * 4|'],
  ['~10~20 units for ~₦5 to ~₦6', '~10~20 units for ~₦5 to ~₦6|'],
])('%j reads %j', async (text, words) => {
  expect(await read(text)).toBe(words);
});

// `getByRole` throws if it finds more than one match, so this line of four links also proves that
// the other three were not drawn as links. The opened address has `&` where the source has
// `&amp;`.
test('only links to web pages can be opened', async () => {
  const open = jest.spyOn(links, 'open').mockResolvedValue();
  const text = '[Report](https://a.test/?a=1&amp;b=2) [Mail](mailto:a@b.test) [Run](javascript:alert(1)) [App](/org)';
  await render(<Markdown look="chat" tokens={readMarkdown(text)} />);
  // The others are plain words.
  await fireEvent.press(screen.getByRole('link'));
  expect(open.mock.calls).toEqual([['https://a.test/?a=1&b=2']]);
});

test.each([
  ['https://a.test/b', true],
  ['HTTP://a.test', true],
  ['', false],
  ['/org/pos', false],
  ['a.test', false],
  ['https://', false],
  ['mailto:a@b.test', false],
  ['java\nscript:alert(1)', false],
  ['kelvaro://org', false],
  ['file:///etc/hosts', false],
])('%j may be opened: %s', (url, isSafe) => {
  expect(isSafeMarkdownUrl(url)).toBe(isSafe);
});
