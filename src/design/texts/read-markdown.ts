import { Marked, type Token } from 'marked';

/** An answer may link to web pages only, not to a phone number, an e-mail address or a page of the app. */
export function isSafeMarkdownUrl(url: string): boolean {
  try {
    return ['http:', 'https:'].includes(new URL(url).protocol);
  } catch {
    return false;
  }
}

/** Ignores `*` and `~` between digits, so that "5*3*2" does not become "532", nor "~10~20" "1020". */
const reader = new Marked({
  tokenizer: {
    emStrong: (text, _, before = '') => (/\d/.test(before) && /^\*\d/.test(text) ? undefined : false),
    del: (text) => (text.startsWith('~~') ? false : undefined),
  },
});

export const readMarkdown = (text: string): Token[] => reader.lexer(text);

const ENTITIES = new Map(Object.entries({ amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: '\u00a0' }));

/** Replaces the few HTML entities that answers contain. */
export const decodeEntities = (text: string) =>
  text.replace(/&(\w+);/g, (written, name: string) => ENTITIES.get(name) ?? written);
