import dayjs from 'dayjs';
import { dayOf, startOfDay } from '@/core/formats/calendar-day';

export type SalesChartBucket = '7d' | '30d' | '3m' | '12m' | 'custom';

/** The first and the last day, such as "2026-05-09"; absent as long as nobody has chosen them. */
export interface SalesDateRange {
  startDate?: string;
  endDate?: string;
}

/** One stretch of a chart. */
export interface SalesChartPoint {
  value: number;
  /** Stands on the axis, where there is room for it. */
  label: string;
  fullLabel: string;
}

export const headerFilterOptions: { label: string; value: SalesChartBucket }[] = [
  { label: 'Last 7 Days', value: '7d' },
  { label: 'Last 30 Days', value: '30d' },
  { label: 'Last 3 Months', value: '3m' },
  { label: 'Last 12 Months', value: '12m' },
];

const BUCKET_DAYS: Record<SalesChartBucket, number> = { '7d': 7, '30d': 30, '3m': 90, '12m': 365, custom: 30 };

/** The window of a bucket: whole days of this device, the last of them today. */
export const getSalesFilterRange = (bucket: SalesChartBucket, now = new Date()) => ({
  start: dayjs(now)
    .startOf('day')
    .subtract((BUCKET_DAYS[bucket] ?? BUCKET_DAYS['7d']) - 1, 'day')
    .toDate(),
  end: dayjs(now).endOf('day').toDate(),
});

/** The days that a choice stands for. A range of one's own counts once both of its ends are known. */
export function resolveSalesDateRange(
  bucket: SalesChartBucket,
  custom?: SalesDateRange,
  now?: Date,
): Required<SalesDateRange> {
  const { startDate, endDate } = custom ?? {};
  if (bucket === 'custom' && startDate && endDate) return { startDate, endDate };
  const { start, end } = getSalesFilterRange(bucket, now);
  return { startDate: dayOf(start), endDate: dayOf(end) };
}

const daysBefore = (day: Date, length: number): Required<SalesDateRange> => ({
  startDate: dayjs(day).subtract(length, 'day').format('YYYY-MM-DD'),
  endDate: dayjs(day).subtract(1, 'day').format('YYYY-MM-DD'),
});

/** The range of the same length that ends the day before this one begins. */
export function getPreviousSalesDateRange(range: SalesDateRange, now = new Date()): Required<SalesDateRange> {
  const start = startOfDay(range.startDate ?? dayOf(now));
  const end = startOfDay(range.endDate ?? dayOf(now));
  if (!start || !end) return daysBefore(getSalesFilterRange('30d', now).start, BUCKET_DAYS['30d']);
  return daysBefore(start, Math.max(1, dayjs(end).diff(start, 'day') + 1));
}

export const getChartBucketLabel = (bucket: SalesChartBucket): string =>
  headerFilterOptions.find(({ value }) => value === bucket)?.label ?? 'Last 7 Days';

/** The same period as the insights ask for it. */
export function toInsightsQueryParams(bucket: SalesChartBucket, custom?: SalesDateRange) {
  const { startDate, endDate } = custom ?? {};
  if (bucket === 'custom' && startDate && endDate) return { start_date: startDate, end_date: endDate };
  return { days: BUCKET_DAYS[bucket] ?? BUCKET_DAYS['30d'] };
}

/** A figure as the backend sends it; whatever is no number counts as none. */
export function toNumber(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}
