import { getColorValue } from '@/core/tables/colors';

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
