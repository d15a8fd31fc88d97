const WORDS = /\p{Lu}+(?=\p{Lu}\p{Ll})|\p{Lu}?\p{Ll}+|\p{Lu}+|\p{Lo}+|\p{Nd}+/gu;

/** The text as a handle: its words without accents, in small letters, joined by hyphens. */
export const kebabCase = (text: string): string =>
  (
    text
      .normalize('NFD')
      .replace(/[\u0300-\u036f'’]/g, '')
      .match(WORDS) ?? []
  )
    .join('-')
    .toLowerCase();

/** The same for a text that is being typed: the hyphen before the next word may already stand there. */
export function kebabCaseTyped(text: string): string {
  const words = kebabCase(text);
  return words && /[\s_-]$/.test(text) ? `${words}-` : words;
}
