import { dayOf, readTime, startOfDay } from '@/core/formats/calendar-day';

/** The heading above the rows of one day or month. */
export class DayHeading {
  constructor(
    readonly id: string,
    readonly title: string,
  ) {}
}

const dateOf = (time?: string | null) => startOfDay(time) ?? readTime(time);

/**
 * Made once, since making it is slow. Its time zone is UTC, and days are passed as UTC days: the phone's time zone may
 * change while the app is open.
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

/** Adds a heading before the first row of each day or month, in the device's time zone. */
export function underDays<Item extends { id: unknown }>(
  items: Item[],
  timeOf: (item: Item) => string | null | undefined,
  isByMonth = false,
) {
  let lastSpan = '';
  const ids = new Set<string>();
  return items.flatMap((item): (Item | DayHeading)[] => {
    const date = dateOf(timeOf(item));
    // "2026-05-09", or "2026-05" for a month.
    const span = date ? dayOf(date).slice(0, isByMonth ? 7 : 10) : 'unknown';
    if (span === lastSpan) return [item];
    lastSpan = span;
    // In a list with another order, a day can have several headings.
    const id = ids.has(span) ? `${span} from ${item.id}` : span;
    ids.add(id);
    return [new DayHeading(id, titleOf(date, isByMonth)), item];
  });
}
