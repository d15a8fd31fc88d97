import dayjs, { type Dayjs } from 'dayjs';

/** Days that a question is about, both included. */
export interface Period {
  first: string;
  last: string;
  /** As a sentence names them: "last week (14 to 20 Dec)". */
  words: string;
}

const dayNames = 'sun mon tue wed thu fri sat'.split(' ');
const numbers = 'one two three four five six seven eight nine ten eleven twelve'.split(' ');
const monthNames = 'jan uary,feb ruary,mar ch,apr il,may,jun e,jul y,aug ust,sep tember,oct ober,nov ember,dec ember'
  .split(',')
  .map((name) => name.split(' '));
const month = `(${monthNames.map(([short, end]) => (end ? `${short}(?:${end})?` : short)).join('|')})`;
const monthOf = (name: string) => monthNames.findIndex(([short]) => short === name.slice(0, 3));

const written = (day: Dayjs) => day.format('YYYY-MM-DD');
const mondayOf = (day: Dayjs) => day.subtract((day.day() + 6) % 7, 'day');
const startOf = (day: Dayjs, unit: string) => (unit === 'week' ? mondayOf(day) : day.startOf(unit as 'month' | 'year'));

/** A year is named where it isn't this one. */
const yearOf = (day: Dayjs) => (day.isSame(dayjs(), 'year') ? '' : ` ${day.year()}`);

function datesOf(first: Dayjs, last: Dayjs): string {
  const from = first.isSame(last, 'day') ? '' : `${first.format(first.isSame(last, 'month') ? 'D' : 'D MMM')} to `;
  return `${from}${last.format('D MMM')}${yearOf(last)}`;
}

const span = (words: string, first: Dayjs, last = first): Period => ({
  first: written(first),
  last: written(last),
  words,
});
const dated = (words: string, first: Dayjs, last = first) => span(`${words} (${datesOf(first, last)})`, first, last);

const oneDay = (day: Dayjs) => span(`on ${day.format('D MMMM')}${yearOf(day)}`, day);
const wholeMonth = (day: Dayjs) =>
  span(`in ${day.format('MMMM')}${yearOf(day)}`, day.startOf('month'), day.endOf('month'));
const lastDays = (today: Dayjs, days: number) =>
  span(`in the last ${days} days`, today.subtract(days - 1, 'day'), today);

/** The latest day or month of that name that has begun. */
const latest = (day: Dayjs, today: Dayjs) => (day.isAfter(today) ? day.subtract(1, 'year') : day);

type Reading = [pattern: RegExp, read: (today: Dayjs, match: string[]) => Period];

const onDay = (today: Dayjs, name: string, date: string) =>
  oneDay(latest(today.date(1).month(monthOf(name)).date(Number(date)), today));

const readings: Reading[] = [
  [
    new RegExp(`(?:last|past|previous) (\\d+|${numbers.join('|')}) (day|week|month)s?`),
    (today, [, count = '', unit = 'day']) => {
      const number = Math.min(Math.max(numbers.indexOf(count) + 1 || Number(count), 1), 730);
      return span(`in the last ${number} ${unit}s`, today.subtract(number, unit as 'day').add(1, 'day'), today);
    },
  ],
  [/past (week|month)/, (today, [, unit]) => lastDays(today, unit === 'week' ? 7 : 30)],
  [/(?:this|dis) (week|month|year)/, (today, [, unit = '']) => dated(`this ${unit}`, startOf(today, unit), today)],
  [/today|so far/, (today) => span('today', today)],
  [/day before yesterday/, (today) => oneDay(today.subtract(2, 'day'))],
  [/yesterday/, (today) => dated('yesterday', today.subtract(1, 'day'))],
  [/(\d{1,2}) days? ago/, (today, [, count = '']) => oneDay(today.subtract(Number(count), 'day'))],
  [
    /(?:last|previous) (week|month|year)/,
    (today, [, unit = '']) => {
      const next = startOf(today, unit);
      return dated(`last ${unit}`, next.subtract(1, unit as 'week'), next.subtract(1, 'day'));
    },
  ],
  [
    new RegExp(`(\\d{1,2})(?:st|nd|rd|th)?(?: of)? ${month}`),
    (today, [, date = '', name = '']) => onDay(today, name, date),
  ],
  [new RegExp(`${month} (\\d{1,2})(?:st|nd|rd|th)?`), (today, [, name = '', date = '']) => onDay(today, name, date)],
  [
    // "May I…" names no month.
    new RegExp(`(?:last |(?<=\\b(?:in|for|and|about|since|from|to) )|(?!may\\b))${month}`),
    (today, [, name = '']) => {
      const first = latest(today.startOf('month').month(monthOf(name)), today);
      return first.isSame(today, 'month') ? dated(`in ${first.format('MMMM')}`, first, today) : wholeMonth(first);
    },
  ],
  [
    /(?:on |last )?(sun|mon|tues|wednes|thurs|fri|satur)day/,
    (today, [, name = '']) => {
      const back = (today.day() - dayNames.indexOf(name.slice(0, 3)) + 7) % 7 || 7;
      const day = today.subtract(back, 'day');
      return span(`on ${day.format('dddd (D MMM)')}`, day);
    },
  ],
];

/** The first days that a text names. */
function findDays(text: string, today: Dayjs) {
  const found = readings.flatMap(([pattern, read]) => {
    const match = new RegExp(`\\b(?:${pattern.source})\\b`).exec(text);
    return match ? [{ at: match.index, end: match.index + match[0].length, read: () => read(today, match) }] : [];
  });
  const [first] = found.sort((a, b) => a.at - b.at);
  return first && { ...first, period: first.read() };
}

const date = '\\d{1,2}(?:st|nd|rd|th)?';
/** "1 to 10 December" names the month once. */
const shortSpan = new RegExp(`\\b(${date})(?= ?(?:to|till|until|and|-) ?${date}(?: of)? ${month})`);

/** The days that a question names, and what it says besides. */
export function readPeriod(question: string, day: string): { period: Period | null; rest: string } {
  const today = dayjs(day);
  const text = question.toLowerCase().replace(shortSpan, '$1 $2');
  const start = findDays(text, today);
  if (!start) return { period: null, rest: text };

  const [before, after] = [text.slice(0, start.at), text.slice(start.end)];
  const opening = /\b(since|from|between) $/.exec(before)?.[0] ?? '';
  const joint = (opening ? /^ ?(to|till|until|and|-) ?/ : /^ ?(to|till|until|-) ?/).exec(after)?.[0] ?? '';
  const next = joint ? findDays(after.slice(joint.length), today) : undefined;
  const end = next?.at === 0 ? next : undefined;
  if (!opening && !end) return { period: start.period, rest: `${before} ${after}` };

  const [first, last] = [dayjs(start.period.first), end ? dayjs(end.period.last) : today];
  if (last.isBefore(first)) return { period: null, rest: text };
  const period = span(`from ${datesOf(first, last)}`, first, last);
  const rest = `${before.slice(0, before.length - opening.length)} ${end ? after.slice(joint.length + end.end) : after}`;
  return { period, rest };
}

/** A whole week, from Monday to Sunday: the last one, or one before it. */
export function wholeWeek(day: string, weeksBefore = 0): Pick<Period, 'first' | 'last'> {
  const monday = mondayOf(dayjs(day)).subtract(weeksBefore + 1, 'week');
  return { first: written(monday), last: written(monday.add(6, 'day')) };
}

export const recently = (day: string, days = 30): Period => lastDays(dayjs(day), days);

/** The month before, or as many days right before. */
export function before({ first, last }: Period): Period {
  const end = dayjs(first).subtract(1, 'day');
  if (first.endsWith('-01') && last === written(dayjs(first).endOf('month'))) return wholeMonth(end);
  const days = dayjs(last).diff(first, 'day') + 1;
  return dated(days === 1 ? 'the day before' : `in the ${days} days before`, end.subtract(days - 1, 'day'), end);
}

/** Whether a period can be held against the one before: part of a day, or of a week, says little. */
export const isWhole = ({ first, last }: Pick<Period, 'first' | 'last'>, today: string): boolean =>
  last < today || dayjs(last).diff(first, 'day') >= 27;
