import { dayOf, readTime, startOfDay } from '@/core/formats/calendar-day';

/** Stands above the rows of its day or its month. */
export class DayHeading {
  constructor(
    readonly id: string,
    readonly title: string,
  ) {}
}

const dateOf = (time?: string | null) => startOfDay(time) ?? readTime(time);

/**
 * One for all: making it takes long. The phone may come to another time zone while the app is open, so days are given to
 * it as those of UTC.
 */
const DAY = new Intl.DateTimeFormat(undefined, {
  weekday: 'short',
  month: 'short',
  day: 'numeric',
  year: 'numeric',
  timeZone: 'UTC',
});

const MONTH = new Intl.DateTimeFormat(undefined, { month: 'long', year: 'numeric', timeZone: 'UTC' });

function daysAgo(days: number): string {
  const date = new Date();
  date.setDate(date.getDate() - days);
  return dayOf(date);
}

function titleOf(date: Date | undefined, isMonth: boolean): string {
  if (!date) return 'Unknown date';
  if (!isMonth && dayOf(date) === daysAgo(0)) return 'Today';
  if (!isMonth && dayOf(date) === daysAgo(1)) return 'Yesterday';
  return (isMonth ? MONTH : DAY).format(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()));
}

/** The rows, in their order, with a heading wherever another day of this device begins, or another month. */
export function underDays<Item extends { id: unknown }>(
  items: Item[],
  timeOf: (item: Item) => string | null | undefined,
  isByMonth = false,
) {
  let span = '';
  const begun = new Set<string>();
  return items.flatMap((item): (Item | DayHeading)[] => {
    const date = dateOf(timeOf(item));
    const next = date ? dayOf(date).slice(0, isByMonth ? 7 : 10) : 'unknown';
    if (next === span) return [item];
    span = next;
    // A list in another order comes back to it.
    const id = begun.has(next) ? `${next} from ${item.id}` : next;
    begun.add(next);
    return [new DayHeading(id, titleOf(date, isByMonth)), item];
  });
}
