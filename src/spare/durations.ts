/*
 * Lengths of time in milliseconds, and functions that read and write durations and moments as
 * text.
 */
import dayjs from 'dayjs';
import '@/core/formats/dayjs-plugins';

export const oneMinute = 60_000;
export const oneHour = 60 * oneMinute;
export const oneDay = 24 * oneHour;
export const twoDays = 2 * oneDay;
export const threeDays = 3 * oneDay;
export const oneWeek = 7 * oneDay;
export const twoWeeks = 2 * oneWeek;
/**
 * Counts as 30 days, also in `formatDuration`, whatever the calendar says.
 */
export const oneMonth = 30 * oneDay;

/** Splits "3 04:05:06", "04:05:06" or a number of seconds into its parts. */
export function parseDuration(text: string) {
  // Reversed, the parts start with the seconds, so missing ones at the front become "00": "05:06"
  // has minutes and seconds only.
  const [clock = '', days] = text.trim().split(' ').reverse();
  const [seconds, minutes, hours] = clock.split(':').reverse();
  return { days: days || '00', hours: hours || '00', minutes: minutes || '00', seconds: seconds || '00' };
}

/**
 * Upper and lower case differ: "m" is a minute, "M" a month.
 */
const UNITS: Record<string, number> = { m: oneMinute, h: oneHour, d: oneDay, M: oneMonth };

/** Writes 90 minutes as "1hr 30min". */
export function formatDuration(value: number, unit: string): string {
  const size = UNITS[unit];
  if (!size) throw new Error(`Invalid unit: ${unit}`);
  // All parts come from whole minutes. 61 days are 87,840: two months take 86,400, and the other
  // 1440 are one day. Zero gives an empty text.
  const minutes = Math.round((value * size) / oneMinute);
  const months = Math.floor(minutes / 43_200);
  const days = Math.floor((minutes % 43_200) / 1440);
  const parts: [number, string][] = [
    [months, months === 1 ? 'month' : 'months'],
    [days, days === 1 ? 'day' : 'days'],
    [Math.floor((minutes % 1440) / 60), 'hr'],
    [minutes % 60, 'min'],
  ];
  return parts
    .filter(([count]) => count)
    .map(([count, name]) => `${count}${name}`)
    .join(' ');
}

export function timeToString(time: string | number | Date): string {
  const date = dayjs(time);
  const now = dayjs();
  if (now.diff(date, 'day') >= 1) return date.format(date.isSame(now, 'year') ? 'ddd, MMM DD, hh:mm A' : 'LLL');
  const text = date.fromNow();
  // dayjs can say "a day ago" shortly before 24 hours are full, so this text still occurs after
  // the check above.
  return text === 'a day ago' ? `Yesterday @ ${date.format('hh:mm A')}` : text.replace(/^a /, 'A ');
}
