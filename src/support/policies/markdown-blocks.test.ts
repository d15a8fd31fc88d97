import { parseMarkdownBlocks } from './markdown-blocks';

const paragraph = (text: string) => ({ type: 'paragraph', text });

test.each([
  ['# Terms', [{ type: 'h1', text: 'Terms' }]],
  ['###  Why ', [{ type: 'h3', text: 'Why' }]],
  ['#Terms', [paragraph('#Terms')]],
  ['#### Terms', [paragraph('#### Terms')]],
  ['#\n-\n* no list', [paragraph('# - * no list')]],
  ['One\ntwo', [paragraph('One two')]],
  ['One\r\n\r\ntwo', [paragraph('One'), paragraph('two')]],
  ['Also\n- one\n- two\nand more', [paragraph('Also'), { type: 'list', items: ['one', 'two'] }, paragraph('and more')]],
  [
    '- one\n\n- two',
    [
      { type: 'list', items: ['one'] },
      { type: 'list', items: ['two'] },
    ],
  ],
  ['', []],
])('%j', (text, blocks) => {
  expect(parseMarkdownBlocks(text)).toEqual(blocks);
});
