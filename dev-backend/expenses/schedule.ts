import dayjs from 'dayjs';
import type { RecurringExpenseRow } from './rows';

const units = { weekly: 'week', monthly: 'month', yearly: 'year', custom: 'day' } as const;

const written = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD');

type Schedule = Pick<RecurringExpenseRow, 'next_due_date' | 'frequency' | 'interval'>;

/**
 * When it is due next, this day included. All dates are counted from the first, so that what is due on the 31st is so
 * again after February.
 */
export function nextDueDate({ next_due_date, frequency, interval }: Schedule, today: string): string {
  const first = dayjs(next_due_date);
  const unit = units[frequency];
  const step = Math.max(interval, 1);
  let times = Math.max(0, Math.floor(dayjs(today).diff(first, unit) / step));
  while (written(first.add(times * step, unit)) < today) times += 1;
  return written(first.add(times * step, unit));
}
