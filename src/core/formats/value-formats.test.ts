/*
 * Checks labels, numbers and dates, and that unreadable input gives an empty text.
 */
import { formatDateTime, formatNumber, formatStatusLabel } from './value-formats';

test('values are formatted, and invalid ones show nothing', () => {
  expect(['partial_reversed', 'out-of-stock', 'PENDING', '_-_'].map(formatStatusLabel)).toEqual([
    'Partial Reversed',
    'Out Of Stock',
    'PENDING',
    '',
  ]);
  expect([formatNumber('abc'), formatNumber(undefined), formatDateTime('soon')]).toEqual(['', '', '']);
  // The comma is dropped before parsing, and `Intl` keeps at most three decimals by default, so
  // .6789 becomes .679.
  expect(formatNumber('12,345.6789')).toBe('12,345.679');
  expect(formatDateTime(new Date(2026, 2, 5, 14, 7), 'lll')).toBe('Mar 5, 2026 2:07 PM');
});
