import type { Token } from 'marked';
import { Markdown } from '@/design/markdown';

export type PolicyBlock = Token;

const plain = (text: string): Token => ({ type: 'text', raw: text, text });

/** Every second piece between two "**" is bold. */
const renderInlineBold = (text: string) =>
  text
    .split('**')
    .map((piece, index): Token => (index % 2 ? { type: 'strong', raw: piece, tokens: [plain(piece)] } : plain(piece)));

const paragraphOf = (text: string): Token => ({ type: 'paragraph', raw: text, tokens: renderInlineBold(text) });

/**
 * Policies are written in headings, lists and paragraphs. A line of text after a list begins a paragraph, where
 * `readMarkdown` would add it to the last item.
 */
export function parseMarkdownBlocks(text: string): PolicyBlock[] {
  const blocks: PolicyBlock[] = [];
  let paragraph: string[] = [];
  let items: string[] = [];

  function flushParagraph() {
    if (paragraph.length) blocks.push(paragraphOf(paragraph.join(' ')));
    paragraph = [];
  }

  function flushList() {
    const entries = items.map((item) => ({ tokens: [paragraphOf(item)] }));
    if (items.length) blocks.push({ type: 'list', raw: items.join('\n'), items: entries });
    items = [];
  }

  for (const line of text.split(/\r?\n/).map((one) => one.trim())) {
    const mark = /^(#{1,3}|-) /.exec(line)?.[0] ?? '';
    const rest = line.slice(mark.length).trim();
    if (mark === '- ') {
      flushParagraph();
      items.push(rest);
    } else if (mark || !line) {
      flushParagraph();
      flushList();
      if (mark) blocks.push({ type: 'heading', raw: line, depth: mark.length - 1, tokens: [plain(rest)] });
    } else {
      flushList();
      paragraph.push(line);
    }
  }
  flushParagraph();
  flushList();
  return blocks;
}

export const PolicyMarkdown = ({ blocks }: { blocks: PolicyBlock[] }) => <Markdown look="page" tokens={blocks} />;
