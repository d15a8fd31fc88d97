import dayjs from 'dayjs';
import { readTime } from '@/core/formats/calendar-day';
import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { getSalesFilterRange, type SalesChartBucket, toNumber } from '@/insights/sales-ranges';

/** The sales of one or more days. */
export interface SalesChartPoint {
  value: number;
  /** Shown on the axis. Some points have none, for want of room. */
  label: string;
  fullLabel: string;
}

export interface SalesChartSeries {
  /** Oldest first. */
  points: SalesChartPoint[];
  total: number;
  average: number;
  /** The change from the last but one to the last point, in per cent. */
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
 * The first day of a chart, and the number of days for each point. The chart ends today. A custom one reaches from the
 * first sale to the last.
 */
function daysOfChart(bucket: SalesChartBucket, dates: Date[]) {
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
  const { first, size } = daysOfChart(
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

/** The chart of each period. */
export const buildSalesChartSeriesMap = (sales: ChartedSale[]) =>
  Object.fromEntries(BUCKETS.map((bucket) => [bucket, buildChartSeriesForBucket(sales, bucket)])) as Record<
    SalesChartBucket,
    SalesChartSeries
  >;

/** Merges neighbouring points until at most `max` are left. Starts at the end, so only the first one can be smaller. */
export function mergePoints(points: SalesChartPoint[], max: number): SalesChartPoint[] {
  const size = Math.ceil(points.length / max);
  const merged = Array.from({ length: Math.ceil(points.length / size) }, (_, index) => {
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
  return merged.reverse();
}
