import dayjs from 'dayjs';

interface Calendar {
  format: Intl.DateTimeFormat;
  /** Looking a day up costs little, working it out a lot. */
  days: Map<number, string>;
}

const calendars = new Map<string, Calendar>();

/** Every change of day and of summer time, anywhere, falls on a quarter of an hour. */
const quarterMs = 15 * 60 * 1000;

/** The calendar day of a moment as a clock on the wall there shows it: "2026-12-23". */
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

/** By the calendar: a day with 25 hours is one day. */
export const daysAfter = (day: string, days: number): string => dayjs(day).add(days, 'day').format('YYYY-MM-DD');
