/*
 * Finds a colour in free text, where a declaration such as "color: red" goes before a bare hex
 * code, and can cut the declarations out again.
 */
import { getColorLabel } from '@/core/tables/colors';

const DECLARATION = /color\s*:\s*(#[\da-f]{3,8}\b|(?:rgb|hsl)a?\([^)]*\)|[a-z]+)/i;
const HEX = /#(?:[\da-f]{6}|[\da-f]{3})\b/i;

export const extractColorValue = (text: string): string | null =>
  DECLARATION.exec(text)?.[1] ?? HEX.exec(text)?.[0] ?? null;

export const removeColorMetadata = (text: string) =>
  text
    .replace(new RegExp(DECLARATION, 'gi'), '')
    .replace(/\s+/g, ' ')
    .replace(/(?: ?, ?)+/g, ', ')
    .replace(/^[, ]+|[, ]+$/g, '');

export const resolveColorName = (value: string) => getColorLabel(value);

export function extractColorFromTitle(title: string, anywhere = false): string | null {
  // Without `anywhere`, only a hex code inside a declaration counts, so "color: red" and a bare
  // "#00f" both give null.
  const text = anywhere ? title : (DECLARATION.exec(title)?.[1] ?? '');
  return HEX.exec(text)?.[0] ?? null;
}
