import { render, screen } from '@testing-library/react-native';
import { PolicyMarkdown, parseMarkdownBlocks } from './policy-markdown';

test.each([
  ['# Terms', ['heading: # Terms']],
  ['#Terms', ['paragraph: #Terms']],
  ['#### Terms', ['paragraph: #### Terms']],
  ['#\n-\n* no list', ['paragraph: # - * no list']],
  ['One\r\ntwo\r\n\r\nthree', ['paragraph: One two', 'paragraph: three']],
  ['Also\n- one\n- two\nand more', ['paragraph: Also', 'list: one\ntwo', 'paragraph: and more']],
  ['- one\n\n- two', ['list: one', 'list: two']],
  ['', []],
])('%j', (text, blocks) => {
  expect(parseMarkdownBlocks(text).map(({ type, raw }) => `${type}: ${raw}`)).toEqual(blocks);
});

test('text between "**" is bold, but not in a heading', async () => {
  await render(<PolicyMarkdown blocks={parseMarkdownBlocks('## **Why**\nYou keep **30 days** and **more')} />);
  screen.getByRole('heading', { name: '**Why**' });
  for (const words of ['30 days', 'more']) expect(screen.getByText(words)).toHaveStyle({ fontWeight: '700' });
  screen.getByText('You keep 30 days and more');
});
