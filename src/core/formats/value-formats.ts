/*
 * Turns raw statuses, dates and numbers into text for display. Dates and numbers first pass
 * through a reader that gives null for a missing or invalid value, and the formatters turn that
 * null into an empty text.
 */
import dayjs, { type Dayjs } from 'dayjs';
import '@/core/formats/dayjs-plugins';

/** "partial_reversed" becomes "Partial Reversed". */
export function formatStatusLabel(status?: string | null): string {
  // Only first letters are raised and the rest is kept, so "PENDING" stays in capitals.
  return (status ?? '')
    .replace(/[_-]+/g, ' ')
    .trim()
    .replace(/\b\w/g, (letter) => letter.toUpperCase());
}

type DateInput = Date | number | string | null | undefined;

function readDate(value: DateInput): Dayjs | null {
  // `dayjs(undefined)` is the current moment, so a missing value must be caught before parsing.
  if (value === null || value === undefined || value === '') return null;
  const date = dayjs(value);
  return date.isValid() ? date : null;
}

export const formatDateTime = (value: DateInput, format = 'll'): string => readDate(value)?.format(format) ?? '';

export const formatRelativeTime = (value: DateInput): string => readDate(value)?.fromNow() ?? '';

export type NumberInput = number | string | null | undefined;

export function readNumber(value: NumberInput): number | null {
  const number = typeof value === 'string' ? Number(value.replaceAll(',', '')) : value;
  return number === null || number === undefined || Number.isNaN(number) ? null : number;
}

export function formatNumber(value: NumberInput, options?: Intl.NumberFormatOptions): string {
  const number = readNumber(value);
  return number === null ? '' : new Intl.NumberFormat('en-US', options).format(number);
}
