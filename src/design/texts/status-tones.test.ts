/*
 * Checks that a run of spaces and hyphens becomes one underscore (" IN - stock " is `in_stock`),
 * while doubled underscores stay unknown.
 */
import { toneForStatus } from './status-tones';

test.each([
  [' IN - stock ', 'success'],
  ['Low Stock', 'warning'],
  ['out-of-stock', 'error'],
  ['canceled', 'error'],
  ['invited', 'info'],
  ['in__stock', 'neutral'],
  ['constructor', 'neutral'],
  ['', 'neutral'],
  [undefined, 'neutral'],
])('status %p is %s', (status, tone) => {
  expect(toneForStatus(status)).toBe(tone);
});
