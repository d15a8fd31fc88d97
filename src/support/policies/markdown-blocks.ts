export type PolicyBlock = { type: 'h1' | 'h2' | 'h3' | 'paragraph'; text: string } | { type: 'list'; items: string[] };

const HEADINGS = { '# ': 'h1', '## ': 'h2', '### ': 'h3' } as const;

/** Reads the part of Markdown that the policies use: headings, lists and paragraphs. */
export function parseMarkdownBlocks(text: string): PolicyBlock[] {
  const blocks: PolicyBlock[] = [];
  let paragraph: string[] = [];
  let items: string[] = [];

  function flushParagraph() {
    const joined = paragraph.join(' ').trim();
    if (joined) blocks.push({ type: 'paragraph', text: joined });
    paragraph = [];
  }

  function flushList() {
    if (items.length) blocks.push({ type: 'list', items });
    items = [];
  }

  for (const line of text.split(/\r?\n/).map((one) => one.trim())) {
    const mark = /^(#{1,3}|-) /.exec(line)?.[0];
    const rest = line.slice(mark?.length).trim();
    if (mark === '- ') {
      flushParagraph();
      items.push(rest);
    } else if (mark || !line) {
      flushParagraph();
      flushList();
      if (mark) blocks.push({ type: HEADINGS[mark as keyof typeof HEADINGS], text: rest });
    } else {
      flushList();
      paragraph.push(line);
    }
  }
  flushParagraph();
  flushList();
  return blocks;
}
