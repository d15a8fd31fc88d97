import { capitalize, charactersOf, cutText } from '@/core/formats/text';

export function pluralize(noun: string): string {
  if (/(?:s|x|z|ch|sh|o)$/.test(noun)) return `${noun}es`;
  if (/[^aeiou]y$/.test(noun)) return noun.replace(/y$/, 'ies');
  if (/fe?$/.test(noun)) return noun.replace(/fe?$/, 'ves');
  return noun.endsWith('um') ? noun.replace(/um$/, 'a') : `${noun}s`;
}

export const convertToCamelCase = (text: string) =>
  text.replace(/[-_]([a-z])/gi, (_, letter: string) => letter.toUpperCase());

export const convertToSnakeCase = (text: string) => text.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

export const capitalizeName = (text?: string | null) => (text ?? '').split(' ').map(capitalize).join(' ');

export const trimStr = (text: string, limit = 20) =>
  charactersOf(text).length > limit ? `${cutText(text, limit)}..` : text;

export const stripChar = (value: unknown, character = ',') => String(value ?? '').replaceAll(character, '');

/** Replaces or removes the character before a position. */
export const replaceContent = (text: string, position: number, replacement = '') =>
  charactersOf(text.slice(0, position)).slice(0, -1).join('') + replacement + text.slice(position);
