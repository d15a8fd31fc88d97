import dayjs from 'dayjs';
import { dayOf } from '@/core/formats/calendar-day';

export type SalesChartBucket = '7d' | '30d' | '3m' | '12m' | 'custom';

/** The first and the last day, such as "2026-05-09". Absent until the user has chosen them. */
export interface SalesDateRange {
  startDate?: string;
  endDate?: string;
}

export const headerFilterOptions: { label: string; value: SalesChartBucket }[] = [
  { label: 'Last 7 Days', value: '7d' },
  { label: 'Last 30 Days', value: '30d' },
  { label: 'Last 3 Months', value: '3m' },
  { label: 'Last 12 Months', value: '12m' },
];

export const BUCKET_DAYS: Record<SalesChartBucket, number> = { '7d': 7, '30d': 30, '3m': 90, '12m': 365, custom: 30 };

/** The days of a bucket, up to and including today. */
export const getSalesFilterRange = (bucket: SalesChartBucket, now = new Date()) => ({
  start: dayjs(now)
    .startOf('day')
    .subtract((BUCKET_DAYS[bucket] ?? BUCKET_DAYS['7d']) - 1, 'day')
    .toDate(),
  end: dayjs(now).endOf('day').toDate(),
});

/** The days of a bucket or of a complete custom range. */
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

/** Reads a number or numeric text. Anything else is 0. */
export function toNumber(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}
