import { Marked, type Token, type Tokens } from 'marked';

/** Only pages of the web: an answer must not be able to call, write or open the app itself. */
export function isSafeMarkdownUrl(url: string): boolean {
  try {
    return ['http:', 'https:'].includes(new URL(url).protocol);
  } catch {
    return false;
  }
}

/** To match them up takes the square of their number: seconds, for a paragraph that is all asterisks. */
const MOST_SIGNS = 200;

/** Figures keep their signs: "5*3*2" is no 532, and "~10~20" no 1020. */
const reader = new Marked({
  tokenizer: {
    emStrong: (text, paragraph, before = '') =>
      paragraph.split(/[*_]/, MOST_SIGNS).length === MOST_SIGNS || (/\d/.test(before) && /^\*\d/.test(text))
        ? undefined
        : false,
    del: (text) => (text.startsWith('~~') ? false : undefined),
  },
});

const LONGEST_TEXT = 20_000;
const DEEPEST = 20;

const isDeeper = (tokens: Token[], levels: number): boolean =>
  tokens.some((token) => {
    const { items, tokens: inner = items } = token as Partial<Tokens.List & Tokens.Blockquote>;
    return levels === 0 || (inner !== undefined && isDeeper(inner, levels - 1));
  });

/** A text that would keep a phone busy for long, or that nests deeper than it can draw, is shown as it was written. */
export function readMarkdown(text: string): Token[] {
  const asWritten = [{ type: 'text', raw: text, text }];
  if (text.length > LONGEST_TEXT) return asWritten;
  try {
    const tokens = reader.lexer(text);
    return isDeeper(tokens, DEEPEST) ? asWritten : tokens;
  } catch {
    // It nests so deep that reading it ran out of room.
    return asWritten;
  }
}

const SIGNS = new Map(Object.entries({ amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: '\u00a0' }));

/** A few signs may be written by their names, as in HTML. */
export const withSigns = (text: string) =>
  text.replace(/&(\w+);/g, (written, name: string) => SIGNS.get(name) ?? written);
