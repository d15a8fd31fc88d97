import dayjs from 'dayjs';
import { readTime } from '@/core/formats/calendar-day';
import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { getSalesFilterRange, type SalesChartBucket, toNumber } from '@/insights/sales-ranges';

/** One stretch of a chart. */
export interface SalesChartPoint {
  value: number;
  /** Stands on the axis, where there is room for it. */
  label: string;
  fullLabel: string;
}

export interface SalesChartSeries {
  /** Oldest first. */
  points: SalesChartPoint[];
  total: number;
  average: number;
  /** By how many per cent the last point lies above the one before it. */
  change: number;
}

interface ChartedSale {
  sold_at?: string | null;
  backend?: { sold_at?: string | null } | null;
  total_price?: number | string | null;
}

const ChartBucketSpec = {
  '7d': { sizeInDays: 1, segments: 7, unitLabel: 'day', previous: 'vs last week' },
  '30d': { sizeInDays: 3, segments: 10, unitLabel: '3-day period', previous: 'vs last month' },
  '3m': { sizeInDays: 7, segments: 12, unitLabel: 'week', previous: 'vs previous 3 months' },
  '12m': { sizeInDays: 30, segments: 12, unitLabel: 'month', previous: 'vs last year' },
  custom: { sizeInDays: 3, segments: 10, unitLabel: 'period', previous: 'vs previous period' },
} as const;

export const salesChartBucketOptions: { label: string; value: SalesChartBucket }[] = [
  { label: '7D', value: '7d' },
  { label: '30D', value: '30d' },
  { label: '3M', value: '3m' },
  { label: '12M', value: '12m' },
];

export const getChartBucketUnitLabel = (bucket: SalesChartBucket): string => ChartBucketSpec[bucket].unitLabel;

export const getPreviousSalesRangeLabel = (bucket: SalesChartBucket): string =>
  (ChartBucketSpec[bucket] ?? ChartBucketSpec.custom).previous;

const getSaleDate = ({ sold_at, backend }: ChartedSale) => readTime(sold_at ?? backend?.sold_at);

const isWithin = (date: Date | undefined, start: Date, end: Date) => date !== undefined && date >= start && date <= end;

export function filterSalesByBucket<Sale extends ChartedSale>(sales: Sale[], bucket: SalesChartBucket): Sale[] {
  const { start, end } = getSalesFilterRange(bucket);
  return sales.filter((sale) => isWithin(getSaleDate(sale), start, end));
}

/**
 * Where the segments of a bucket begin, and how many days each holds. They end today, so that what was sold last is
 * always among them; those of "custom" begin with the first sale and grow until they hold the last one.
 */
function layOut(bucket: SalesChartBucket, dates: Date[]) {
  const { sizeInDays, segments } = ChartBucketSpec[bucket];
  if (bucket === 'custom' && dates.length) {
    const times = dates.map((date) => date.getTime());
    const first = dayjs(Math.min(...times)).startOf('day');
    const days = dayjs(Math.max(...times)).diff(first, 'day') + 1;
    return { first, size: Math.max(sizeInDays, Math.ceil(days / segments)) };
  }
  const first = dayjs()
    .startOf('day')
    .subtract(sizeInDays * segments - 1, 'day');
  return { first, size: sizeInDays };
}

function buildChartSeriesForBucket(sales: ChartedSale[], bucket: SalesChartBucket): SalesChartSeries {
  const { segments } = ChartBucketSpec[bucket];
  const dated = sales.map((sale) => ({ date: getSaleDate(sale), price: toNumber(sale.total_price) }));
  const { first, size } = layOut(
    bucket,
    dated.flatMap(({ date }) => date ?? []),
  );
  const labelled = [0, Math.floor((segments - 1) / 2), segments - 1];

  const points = Array.from({ length: segments }, (_, index): SalesChartPoint => {
    const start = first.add(index * size, 'day');
    const end = start.add(size - 1, 'day').endOf('day');
    const inside = dated.filter(({ date }) => isWithin(date, start.toDate(), end.toDate()));
    const day = start.format('D MMM');
    return {
      value: roundMoney(sumOf(inside, ({ price }) => price)),
      label: bucket === '7d' ? start.format('dd') : labelled.includes(index) ? day : '',
      fullLabel: size === 1 ? start.format('ddd, D MMM') : `${day} - ${end.format('D MMM')}`,
    };
  });

  const total = roundMoney(sumOf(points, ({ value }) => value));
  const [before = 0, last = 0] = points.slice(-2).map(({ value }) => value);
  const change = before === 0 ? (last > 0 ? 100 : 0) : ((last - before) / before) * 100;
  return { points, total, average: total / segments, change };
}

const BUCKETS = Object.keys(ChartBucketSpec) as SalesChartBucket[];

/** What was sold, drawn up for every bucket at once. */
export const buildSalesChartSeriesMap = (sales: ChartedSale[]) =>
  Object.fromEntries(BUCKETS.map((bucket) => [bucket, buildChartSeriesForBucket(sales, bucket)])) as Record<
    SalesChartBucket,
    SalesChartSeries
  >;

/** Neighbours become one point where there would be more than this. The latest stretch is always a whole one. */
export function joinNeighbours(points: SalesChartPoint[], most: number): SalesChartPoint[] {
  const size = Math.ceil(points.length / most);
  const joined = Array.from({ length: Math.ceil(points.length / size) }, (_, index) => {
    const end = points.length - index * size;
    const [first, ...others] = points.slice(Math.max(0, end - size), end) as [SalesChartPoint, ...SalesChartPoint[]];
    return others.reduce(
      (sum, { value, label, fullLabel }) => ({
        value: roundMoney(sum.value + value),
        label: sum.label || label,
        fullLabel: `${sum.fullLabel.split(' - ')[0]} - ${fullLabel.split(' - ').at(-1)}`,
      }),
      first,
    );
  });
  return joined.reverse();
}
