import dayjs from 'dayjs';
import { dayOf, startOfDay } from '@/core/formats/calendar-day';
import {
  BUCKET_DAYS,
  getSalesFilterRange,
  headerFilterOptions,
  type SalesChartBucket,
  type SalesDateRange,
} from '@/insights/sales-ranges';

const daysBefore = (day: Date, length: number): Required<SalesDateRange> => ({
  startDate: dayjs(day).subtract(length, 'day').format('YYYY-MM-DD'),
  endDate: dayjs(day).subtract(1, 'day').format('YYYY-MM-DD'),
});

/** The period just before this one, with as many days. */
export function getPreviousSalesDateRange(range: SalesDateRange, now = new Date()): Required<SalesDateRange> {
  const start = startOfDay(range.startDate ?? dayOf(now));
  const end = startOfDay(range.endDate ?? dayOf(now));
  if (!start || !end) return daysBefore(getSalesFilterRange('30d', now).start, BUCKET_DAYS['30d']);
  return daysBefore(start, Math.max(1, dayjs(end).diff(start, 'day') + 1));
}

export const getChartBucketLabel = (bucket: SalesChartBucket): string =>
  headerFilterOptions.find(({ value }) => value === bucket)?.label ?? 'Last 7 Days';

/** The period as parameters of the insights' calls. */
export function toInsightsQueryParams(bucket: SalesChartBucket, custom?: SalesDateRange) {
  const { startDate, endDate } = custom ?? {};
  if (bucket === 'custom' && startDate && endDate) return { start_date: startDate, end_date: endDate };
  return { days: BUCKET_DAYS[bucket] ?? BUCKET_DAYS['30d'] };
}
