import dayjs from 'dayjs';
import { dayOf, readTime, startOfDay } from '@/core/formats/calendar-day';

/** Stands above the rows of its day. */
export class DayHeading {
  constructor(
    readonly id: string,
    readonly title: string,
  ) {}
}

const dateOf = (time?: string | null) => startOfDay(time) ?? readTime(time);

function titleOf(date?: Date): string {
  if (!date) return 'Unknown date';
  if (dayOf(date) === dayOf(new Date())) return 'Today';
  if (dayOf(date) === dayOf(dayjs().subtract(1, 'day').toDate())) return 'Yesterday';
  return date.toLocaleDateString(undefined, { weekday: 'short', month: 'short', day: 'numeric', year: 'numeric' });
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
