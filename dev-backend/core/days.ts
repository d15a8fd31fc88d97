import dayjs from 'dayjs';

interface Calendar {
  format: Intl.DateTimeFormat;
  /** Kept, since computing a day is slow. */
  days: Map<number, string>;
}

const calendars = new Map<string, Calendar>();

/** In all time zones, days and summer time begin at a full quarter of an hour. */
const quarterMs = 15 * 60 * 1000;

/** The date of a moment in a time zone: "2026-12-23". */
export function dayIn(timezone: string, moment: string | number): string {
  let calendar = calendars.get(timezone);
  if (!calendar) {
    const parts = { year: 'numeric', month: '2-digit', day: '2-digit' } as const;
    calendar = { format: new Intl.DateTimeFormat('en-CA', { timeZone: timezone, ...parts }), days: new Map() };
    calendars.set(timezone, calendar);
  }
  const quarter = Math.floor(new Date(moment).getTime() / quarterMs);
  let day = calendar.days.get(quarter);
  if (!day) {
    day = calendar.format.format(quarter * quarterMs);
    calendar.days.set(quarter, day);
  }
  return day;
}

export const hourMs = 60 * 60 * 1000;
export const dayMs = 24 * hourMs;

/** By the calendar: a day with 25 hours counts as one. */
export const daysAfter = (day: string, days: number): string => dayjs(day).add(days, 'day').format('YYYY-MM-DD');
