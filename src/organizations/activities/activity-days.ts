import dayjs from 'dayjs';
import { type DateWindow, isWithin } from '@/core/date-window';
import { dayOf } from '@/core/formats/calendar-day';
import type { ActivityEntry } from '@/records/activity';

/** Stands above the entries of its day. */
export type DayHeading = { id: string; day: string };
export type ActivityRow = DayHeading | ActivityEntry;

const dateOf = ({ created_at }: ActivityEntry) => {
  const date = new Date(created_at);
  return Number.isNaN(date.getTime()) ? undefined : date;
};

/** What a day is called. */
function formatDateTitle(date?: Date): string {
  if (!date) return 'Unknown date';
  if (dayOf(date) === dayOf(new Date())) return 'Today';
  if (dayOf(date) === dayOf(dayjs().subtract(1, 'day').toDate())) return 'Yesterday';
  return date.toLocaleDateString(undefined, { weekday: 'short', month: 'short', day: 'numeric', year: 'numeric' });
}

/** The entries of the window by day, newest first; those that don't say when they were made stand before all others. */
export function activityRows(entries: ActivityEntry[], window: DateWindow): ActivityRow[] {
  const timeOf = ({ date }: { date?: Date }) => date?.getTime() ?? Number.MAX_VALUE;
  const kept = entries
    .map((entry) => ({ entry, date: dateOf(entry) }))
    .filter(({ date }) => isWithin(date, window))
    .sort((a, b) => timeOf(b) - timeOf(a));
  const rows: ActivityRow[] = [];
  let lastId = '';
  for (const { entry, date } of kept) {
    const id = date ? dayOf(date) : 'unknown';
    if (id !== lastId) rows.push({ id, day: formatDateTitle(date) });
    lastId = id;
    rows.push(entry);
  }
  return rows;
}
