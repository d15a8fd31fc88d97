/** The characters that people see. An emoji counts as one, though the string holds it as two. */
export const charactersOf = (text: string): string[] => Array.from(text);

/** The beginning of a text. It never cuts an emoji in half. */
export const cutText = (text: string, length: number) => charactersOf(text).slice(0, length).join('');

export const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** "ADA OBI" and "ada obi" are "Ada obi". A text that has small and capital letters stays: "iPhone 13 Pro". */
export function inSentenceCase(text: string): string {
  const isMixed = text !== text.toLowerCase() && text !== text.toUpperCase();
  return isMixed ? text : capitalize(text.toLowerCase());
}

/** A name, or a stored word as people read it: "in_progress" is "In progress". */
export const capitalizeStr = (text: string) => inSentenceCase(text).replaceAll('_', ' ');

export const formatTitle = (text?: string | null) => (text ? capitalizeStr(text) : '');

/** "3 variants", "1 variant". */
export const counted = (count: number, one: string, many = `${one}s`) => `${count} ${count === 1 ? one : many}`;

/** A stored name with capitals: "port_harcourt" is "Port Harcourt". */
export const getCategoryLabel = (text: string) => text.split('_').filter(Boolean).map(capitalize).join(' ');

/** The start and the end of a text that is longer than the limit. */
export function ellipsizeString(text: string, limit = 20, start = 10, end = 10): string {
  const characters = charactersOf(text);
  if (characters.length <= limit) return text;
  return `${characters.slice(0, start).join('')}...${characters.slice(-end).join('')}`;
}

export const validateSlug = (text: string) => /^[a-z0-9-]*$/.test(text);

/** A town as people write it. Some forms join its words by "_", others by "-". */
export const getCityLabel = (city?: string | null) =>
  (city ?? '')
    .split(/[_\s-]+/)
    .filter(Boolean)
    .map(capitalize)
    .join(' ');

/** Digits and small letters. */
export const randomText = (length: number) =>
  Array.from({ length }, () => Math.floor(Math.random() * 36).toString(36)).join('');
