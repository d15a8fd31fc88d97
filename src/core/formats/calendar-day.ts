/**
 * Days without a time, as the backend writes them: "2026-05-09". They are read and written in the device's own time
 * zone: in Lagos at half past midnight, UTC is still at yesterday.
 */
const twoDigits = (part: number) => String(part).padStart(2, '0');

export const dayOf = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

/** The moment at which the day begins here; nothing for a text that is no day, such as "2026-02-30". */
export function startOfDay(day?: string | null): Date | undefined {
  const parts = /^(\d{4})-(\d{2})-(\d{2})$/.exec(day ?? '');
  if (!parts) return undefined;
  const start = new Date(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3]));
  return dayOf(start) === day ? start : undefined;
}

/** The moment that a text names; nothing where it names none. */
export function readTime(time?: string | number | null): Date | undefined {
  const date = new Date(time || Number.NaN);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

/**
 * What stands in a date field after a key: whoever types digits only gets the hyphens for free, and 31/03/2027 is turned
 * round.
 */
export const typedDay = (text: string) =>
  text
    .replace(/^(\d{2})[/.-](\d{2})[/.-](\d{4})$/, '$3-$2-$1')
    .replace(/^(\d{4})(\d)/, '$1-$2')
    .replace(/^(\d{4}-\d{2})(\d)/, '$1-$2');
