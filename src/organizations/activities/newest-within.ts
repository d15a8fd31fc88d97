import { type DateWindow, isWithin } from '@/core/date-window';
import { readTime } from '@/core/formats/calendar-day';
import type { ActivityEntry } from '@/records/activity';

/** The entries of the window, newest first. Entries without a readable date come before all others. */
export function newestWithin(entries: ActivityEntry[], window: DateWindow): ActivityEntry[] {
  const timeOf = ({ date }: { date?: Date }) => date?.getTime() ?? Number.MAX_VALUE;
  return entries
    .map((entry) => ({ entry, date: readTime(entry.created_at) }))
    .filter(({ date }) => isWithin(date, window))
    .sort((a, b) => timeOf(b) - timeOf(a))
    .map(({ entry }) => entry);
}
