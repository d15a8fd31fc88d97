import dayjs from 'dayjs';
import type { StockBatch } from '@/records/variant';

const MONTH = 'YYYY-MM';
const UNKNOWN = 'unknown';

const monthOf = (time?: string | null) => (time && dayjs(time).isValid() ? dayjs(time) : null);

const getDateKey = (time?: string | null) => monthOf(time)?.format(MONTH) ?? UNKNOWN;

function formatDateTitle(time?: string | null): string {
  const month = monthOf(time);
  if (!month) return 'Unknown date';
  const thisMonth = dayjs().startOf('month');
  if (month.isSame(thisMonth, 'month')) return 'This Month';
  if (month.isSame(thisMonth.subtract(1, 'month'), 'month')) return 'Last Month';
  return month.format('MMM YYYY');
}

export type BatchRow = { id: string; heading: string } | StockBatch;

/** The batches under the months in which they were recorded, the latest first. */
export function groupByMonth(batches: StockBatch[]): BatchRow[] {
  const months = new Map<string, BatchRow[]>();
  for (const batch of batches) {
    const id = getDateKey(batch.created_at);
    const month = months.get(id) ?? [{ id, heading: formatDateTitle(batch.created_at) }];
    months.set(id, [...month, batch]);
  }
  const latestFirst = [...months.keys()].sort().reverse();
  return latestFirst.flatMap((id) => months.get(id) ?? []);
}
