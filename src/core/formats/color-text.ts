import { getColorLabel, getColorValue } from '@/core/tables/colors';

const DECLARATION = /color\s*:\s*(#[\da-f]{3,8}\b|(?:rgb|hsl)a?\([^)]*\)|[a-z]+)/i;
const HEX = /#(?:[\da-f]{6}|[\da-f]{3})\b/i;

/** The colour of text that can be read on this background. */
export function getContrastColor(background?: string | null): '#111827' | '#FFFFFF' {
  const hex = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(getColorValue(background ?? '').trim())?.[1];
  if (!hex) return '#111827';
  const digits = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex;
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16)) as [
    number,
    number,
    number,
  ];
  return (0.299 * red + 0.587 * green + 0.114 * blue) / 255 > 0.6 ? '#111827' : '#FFFFFF';
}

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
  const text = anywhere ? title : (DECLARATION.exec(title)?.[1] ?? '');
  return HEX.exec(text)?.[0] ?? null;
}
