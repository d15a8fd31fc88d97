/**
 * Days without a time, as the backend writes them: "2026-05-09". They are read and written in the device's own time
 * zone: at half past midnight in Lagos, it is still yesterday in UTC.
 */
const twoDigits = (part: number) => String(part).padStart(2, '0');

export const dayOf = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

/** The moment at which the day begins on this device; undefined for a text that is not a day, such as "2026-02-30". */
export function startOfDay(day?: string | null): Date | undefined {
  const parts = /^(\d{4})-(\d{2})-(\d{2})$/.exec(day ?? '');
  if (!parts) return undefined;
  const start = new Date(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3]));
  return dayOf(start) === day ? start : undefined;
}

/** The moment that a text names, or undefined. */
export function readTime(time?: string | number | null): Date | undefined {
  const date = new Date(time || Number.NaN);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

/** Formats a date field while the user types: adds the hyphens between digits, and turns 31/03/2027 into 2027-03-31. */
export const typedDay = (text: string) =>
  text
    .replace(/^(\d{2})[/.-](\d{2})[/.-](\d{4})$/, '$3-$2-$1')
    .replace(/^(\d{4})(\d)/, '$1-$2')
    .replace(/^(\d{4}-\d{2})(\d)/, '$1-$2');
