import dayjs from 'dayjs';
import { useMemo } from 'react';
import { startOfDay } from '@/core/formats/calendar-day';

/** The spans of time that a history can be narrowed to. */
export const QUICK_DATE = ['all', 'today', 'this week', 'this month', 'custom'] as const;
type DateChoice = (typeof QUICK_DATE)[number];

/** Two moments, both included. */
export interface DateWindow {
  start?: Date;
  end?: Date;
}

const UNITS = { today: 'day', 'this week': 'week', 'this month': 'month' } as const;

/** The window of a choice as it is now, in days of this device; weeks begin on Sunday. */
function quickDateRange(choice: DateChoice): DateWindow {
  if (choice === 'all' || choice === 'custom') return {};
  return { start: dayjs().startOf(UNITS[choice]).toDate(), end: dayjs().endOf('day').toDate() };
}

/** The window stays as it was when the choice was made, also when midnight passes. */
export const useQuickDateRange = (choice: DateChoice) => useMemo(() => quickDateRange(choice), [choice]);

/** Some days: a span by its name or, for "custom", the first and the last day, as far as they are typed: "2026-05-09". */
export interface DaySpan {
  date: DateChoice;
  from: string;
  to: string;
}

export const ALL_DAYS: DaySpan = { date: 'all', from: '', to: '' };

/** Whole days, the last one too. What is no day yet sets no bound. */
function customRange(from?: string, to?: string): DateWindow {
  const lastDay = startOfDay(to);
  return { start: startOfDay(from), end: lastDay && dayjs(lastDay).endOf('day').toDate() };
}

export function useDateWindow({ date, from, to }: DaySpan): DateWindow {
  const quickRange = useQuickDateRange(date);
  return date === 'custom' ? customRange(from, to) : quickRange;
}

/** What says nothing of its time is in every window. */
export const isWithin = (date: Date | undefined, { start, end }: DateWindow) =>
  !date || ((!start || date >= start) && (!end || date <= end));
