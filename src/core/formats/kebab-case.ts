const WORDS = /\p{Lu}+(?=\p{Lu}\p{Ll})|\p{Lu}?\p{Ll}+|\p{Lu}+|\p{Lo}+|\p{Nd}+/gu;

/** "Mama Put's Café" is "mama-puts-cafe". */
export const kebabCase = (text: string): string =>
  (
    text
      .normalize('NFD')
      .replace(/[\u0300-\u036f'’]/g, '')
      .match(WORDS) ?? []
  )
    .join('-')
    .toLowerCase();

/** Like `kebabCase`, for a text that is being typed: the space after a word becomes a hyphen at once. */
export function kebabCaseTyped(text: string): string {
  const words = kebabCase(text);
  return words && /[\s_-]$/.test(text) ? `${words}-` : words;
}
