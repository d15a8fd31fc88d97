import type { SalesDateRange } from '@/insights/sales-ranges';
import { getPreviousSalesDateRange } from './sales-periods';
import { buildSalesChartSeriesMap, filterSalesByBucket, mergePoints } from './sales-series';

const NOW = new Date(2025, 2, 15, 23, 59, 30);
const range = (startDate?: string, endDate?: string): SalesDateRange => ({ startDate, endDate });

beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

test.each([
  [range('2025-03-09', '2025-03-15'), range('2025-03-02', '2025-03-08')],
  [range('2025-03-09', '2025-03-09'), range('2025-03-08', '2025-03-08')],
  [range('2025-03-09', '2025-03-01'), range('2025-03-08', '2025-03-08')],
  [range('yesterday', '2025-03-01'), range('2025-01-15', '2025-02-13')],
])('the period before %j is %j', (given, expected) => {
  expect(getPreviousSalesDateRange(given)).toEqual(expected);
});

test('a sale counts on its day in the time zone of the device', () => {
  const sale = (sold_at: string, total_price: number | string) => ({ sold_at, total_price });
  const at = (...parts: [number, number, number, number?, number?, number?, number?]) =>
    new Date(...parts).toISOString();
  const sales = [
    sale(at(2025, 2, 15, 23, 59, 59, 999), '250.75'),
    sale(at(2025, 2, 16), 1000),
    sale(at(2025, 2, 14), 100),
    sale(at(2025, 2, 13, 23, 59, 59, 999), 0.1),
    sale('', 1000),
    sale(at(2025, 2, 9), 'a lot'),
  ];
  const week = buildSalesChartSeriesMap(sales)['7d'];
  expect(week.points.map(({ value }) => value)).toEqual([0, 0, 0, 0, 0.1, 100, 250.75]);
  expect(week.points.map(({ label }) => label)).toEqual(['Su', 'Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa']);
  expect(week).toMatchObject({ total: 350.85, change: 150.75 });
  expect(filterSalesByBucket(sales, '7d')).toHaveLength(4);
});

test('every chart ends today, and a custom one reaches from the first sale to the last', () => {
  const today = { sold_at: NOW.toISOString(), total_price: 5 };
  const series = buildSalesChartSeriesMap([{ sold_at: new Date(2025, 2, 1).toISOString(), total_price: 2 }, today]);
  const latest = (['7d', '30d', '3m', '12m'] as const).map((bucket) => series[bucket].points.at(-1)?.value);
  expect(latest).toEqual([5, 5, 5, 7]);
  expect(series['30d'].points.map(({ label }) => label).filter(Boolean)).toEqual(['14 Feb', '26 Feb', '13 Mar']);
  expect(series.custom.points[0]).toEqual({ value: 2, label: '1 Mar', fullLabel: '1 Mar - 3 Mar' });
  const longAgo = { sold_at: new Date(2024, 0, 1).toISOString(), total_price: 1 };
  expect(buildSalesChartSeriesMap([longAgo, today]).custom.total).toBe(6);
});

test('neighbouring points are merged into at most seven bars', () => {
  const days = (count: number) =>
    Array.from({ length: count }, (_, index) => ({
      value: 0.1,
      label: index === 3 ? 'D4' : '',
      fullLabel: `D${index + 1} - D${index + 1}`,
    }));
  expect(mergePoints(days(7), 7)).toEqual(days(7));
  expect(mergePoints(days(9), 7).map(({ value, label, fullLabel }) => [value, label, fullLabel])).toEqual([
    [0.1, '', 'D1 - D1'],
    [0.2, '', 'D2 - D3'],
    [0.2, 'D4', 'D4 - D5'],
    [0.2, '', 'D6 - D7'],
    [0.2, '', 'D8 - D9'],
  ]);
});
