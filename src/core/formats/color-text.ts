/*
 * Weighs the red, green and blue of a hex colour into a brightness from 0 to 1: #00f gives 0.114
 * and white text, and an unreadable value gets dark text.
 */
import { getColorValue } from '@/core/tables/colors';

/** The colour of text that can be read on this background. */
export function getContrastColor(background?: string | null): '#111827' | '#FFFFFF' {
  const hex = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(getColorValue(background ?? '').trim())?.[1];
  if (!hex) return '#111827';
  const digits = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex;
  const channel = (at: number) => Number.parseInt(digits.slice(at, at + 2), 16) / 255;
  const brightness = 0.299 * channel(0) + 0.587 * channel(2) + 0.114 * channel(4);
  return brightness > 0.6 ? '#111827' : '#FFFFFF';
}
