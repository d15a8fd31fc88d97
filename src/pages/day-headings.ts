import { dayOf, readTime, startOfDay } from '@/core/formats/calendar-day';

/** Stands above the rows of its day. */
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

function daysAgo(days: number): string {
  const date = new Date();
  date.setDate(date.getDate() - days);
  return dayOf(date);
}

function titleOf(date?: Date): string {
  if (!date) return 'Unknown date';
  if (dayOf(date) === daysAgo(0)) return 'Today';
  if (dayOf(date) === daysAgo(1)) return 'Yesterday';
  return DAY.format(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()));
}

/** The rows, in their order, with a heading wherever another day of this device begins. */
export function underDays<Item extends { id: unknown }>(
  items: Item[],
  timeOf: (item: Item) => string | null | undefined,
) {
  let day = '';
  const begun = new Set<string>();
  return items.flatMap((item): (Item | DayHeading)[] => {
    const date = dateOf(timeOf(item));
    const next = date ? dayOf(date) : 'unknown';
    if (next === day) return [item];
    day = next;
    // A list in another order comes back to a day.
    const id = begun.has(next) ? `${next} from ${item.id}` : next;
    begun.add(next);
    return [new DayHeading(id, titleOf(date)), item];
  });
}
