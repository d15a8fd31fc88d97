import dayjs from 'dayjs';
import { useMemo } from 'react';
import { startOfDay } from '@/core/formats/calendar-day';

/** The periods by which a history can be filtered. */
export const QUICK_DATE = ['all', 'today', 'this week', 'this month', 'custom'] as const;
type DateChoice = (typeof QUICK_DATE)[number];

/** The first and the last moment of a period. */
export interface DateWindow {
  start?: Date;
  end?: Date;
}

const UNITS = { today: 'day', 'this week': 'week', 'this month': 'month' } as const;

/** The period of a choice, in the device's time zone. Weeks begin on Sunday. */
function quickDateRange(choice: DateChoice): DateWindow {
  if (choice === 'all' || choice === 'custom') return {};
  return { start: dayjs().startOf(UNITS[choice]).toDate(), end: dayjs().endOf('day').toDate() };
}

/** The period is computed when the user chooses, and doesn't move at midnight. */
const useQuickDateRange = (choice: DateChoice) => useMemo(() => quickDateRange(choice), [choice]);

/** A period by its name; for "custom", the first and the last day as typed so far: "2026-05-09". */
export interface DaySpan {
  date: DateChoice;
  from: string;
  to: string;
}

export const ALL_DAYS: DaySpan = { date: 'all', from: '', to: '' };

/** From the start of the first day to the end of the last one. A day that is not complete yet sets no limit. */
function customRange(from?: string, to?: string): DateWindow {
  const lastDay = startOfDay(to);
  return { start: startOfDay(from), end: lastDay && dayjs(lastDay).endOf('day').toDate() };
}

export function useDateWindow({ date, from, to }: DaySpan): DateWindow {
  const quickRange = useQuickDateRange(date);
  return date === 'custom' ? customRange(from, to) : quickRange;
}

/** An entry without a time is in every period. */
export const isWithin = (date: Date | undefined, { start, end }: DateWindow) =>
  !date || ((!start || date >= start) && (!end || date <= end));
