import { resolveSalesDateRange, type SalesDateRange, toNumber } from './sales-ranges';

const NOW = new Date(2025, 2, 15, 23, 59, 30);
const range = (startDate?: string, endDate?: string): SalesDateRange => ({ startDate, endDate });

beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

test.each([
  ['7d', undefined, range('2025-03-09', '2025-03-15')],
  ['30d', undefined, range('2025-02-14', '2025-03-15')],
  ['3m', undefined, range('2024-12-16', '2025-03-15')],
  ['12m', undefined, range('2024-03-16', '2025-03-15')],
  ['custom', range('2025-01-01'), range('2025-02-14', '2025-03-15')],
  ['custom', range('2025-01-09', '2025-01-02'), range('2025-01-09', '2025-01-02')],
] as const)('%s with %j stands for %j', (bucket, custom, expected) => {
  expect(resolveSalesDateRange(bucket, custom)).toEqual(expected);
});

test('text that is no number counts as 0', () => {
  expect([undefined, null, '', 'many', Number.POSITIVE_INFINITY, ' 12.5 ', 3].map(toNumber)).toEqual([
    0, 0, 0, 0, 0, 12.5, 3,
  ]);
});
