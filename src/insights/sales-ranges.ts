import dayjs from 'dayjs';
import { dayOf } from '@/core/formats/calendar-day';

export type SalesChartBucket = '7d' | '30d' | '3m' | '12m' | 'custom';

/** The first and the last day, such as "2026-05-09"; absent as long as nobody has chosen them. */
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

/** A figure as the backend sends it; whatever is no number counts as none. */
export function toNumber(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}
