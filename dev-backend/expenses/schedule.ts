import dayjs from 'dayjs';
import type { RecurringExpenseRow } from './rows';

const units = { weekly: 'week', monthly: 'month', yearly: 'year', custom: 'day' } as const;

const written = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD');

type Schedule = Pick<RecurringExpenseRow, 'next_due_date' | 'frequency' | 'interval'>;

const PAID_AHEAD_DAYS = 7;

/** Whether a payment of that day was for the next time: made shortly before, and nearer to that than to the last one. */
export function isPaidAhead({ next_due_date, frequency, interval }: Schedule, paidOn: string): boolean {
  const due = dayjs(next_due_date);
  const period = due.diff(due.subtract(Math.max(interval, 1), units[frequency]), 'day');
  const daysAhead = due.diff(paidOn, 'day');
  return daysAhead >= 0 && daysAhead < Math.min(period / 2, PAID_AHEAD_DAYS);
}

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
