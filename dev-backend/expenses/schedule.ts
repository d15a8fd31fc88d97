import dayjs from 'dayjs';
import type { RecurringExpenseRow } from './rows';

const units = { weekly: 'week', monthly: 'month', yearly: 'year', custom: 'day' } as const;

const written = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD');

type Schedule = Pick<RecurringExpenseRow, 'next_due_date' | 'frequency' | 'interval'>;

const PAID_AHEAD_DAYS = 7;

/** Whether a payment on that day was for the next due date: shortly before it, and nearer to it than to the last one. */
export function isPaidAhead({ next_due_date, frequency, interval }: Schedule, paidOn: string): boolean {
  const due = dayjs(next_due_date);
  const period = due.diff(due.subtract(Math.max(interval, 1), units[frequency]), 'day');
  const daysAhead = due.diff(paidOn, 'day');
  return daysAhead >= 0 && daysAhead < Math.min(period / 2, PAID_AHEAD_DAYS);
}

/**
 * The next due date, which may be today. Counts from the first date, so that a template for the 31st returns to that day
 * after February.
 */
export function nextDueDate({ next_due_date, frequency, interval }: Schedule, today: string): string {
  const first = dayjs(next_due_date);
  const unit = units[frequency];
  const step = Math.max(interval, 1);
  let times = Math.max(0, Math.floor(dayjs(today).diff(first, unit) / step));
  while (written(first.add(times * step, unit)) < today) times += 1;
  return written(first.add(times * step, unit));
}
