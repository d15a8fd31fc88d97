import dayjs, { type Dayjs } from 'dayjs';

/** Days that a question is about, both included. */
export interface Period {
  first: string;
  last: string;
  /** As a sentence names them: "last week (14 to 20 Dec)". */
  words: string;
  /** Where it is one as a whole, or as far as it has begun. */
  unit?: 'week' | 'month' | 'year';
}
type Unit = NonNullable<Period['unit']>;

const dayNames = 'sunday monday tuesday wednesday thursday friday saturday'.split(' ');
const monthNames = 'january february march april may june july august september october november december'.split(' ');
const numbers = 'one two three four five six seven eight nine ten eleven twelve'.split(' ');

const month = `(${monthNames.map((name) => `${name.slice(0, 3)}(?:${name.slice(3)})?`).join('|')}|sept)`;
const weekday = `(${dayNames.join('|')})`;
const date = '(\\d{1,2})(?:st|nd|rd|th)?';
/** Words that name days. */
export const calendarWords = [
  ...'yesterday today weekend last this past since between till until ago before week month year'.split(' '),
  ...[...monthNames, ...dayNames, ...numbers].filter((name) => name !== 'may'),
];

const indexIn = (names: string[], name: string) => names.findIndex((one) => one.startsWith(name.slice(0, 3)));

const written = (day: Dayjs) => day.format('YYYY-MM-DD');
const mondayOf = (day: Dayjs) => day.subtract((day.day() + 6) % 7, 'day');
const startOf = (day: Dayjs, unit: Unit) => (unit === 'week' ? mondayOf(day) : day.startOf(unit));

/** A year is named where it isn't this one. */
const yearOf = (day: Dayjs, today: Dayjs) => (day.isSame(today, 'year') ? '' : ` ${day.year()}`);

function datesOf(first: Dayjs, last: Dayjs, today: Dayjs): string {
  const from = first.isSame(last, 'day') ? '' : `${first.format(first.isSame(last, 'month') ? 'D' : 'D MMM')} to `;
  return `${from}${last.format('D MMM')}${yearOf(last, today)}`;
}

const span = (words: string, first: Dayjs, last = first): Period => ({
  first: written(first),
  last: written(last),
  words,
});
const dated = (today: Dayjs, words: string, first: Dayjs, last = first) =>
  span(`${words} (${datesOf(first, last, today)})`, first, last);

const between = (today: Dayjs, first: Dayjs, last: Dayjs) => span(`from ${datesOf(first, last, today)}`, first, last);
const oneDay = (today: Dayjs, day: Dayjs) => span(`on ${day.format('dddd, D MMM')}${yearOf(day, today)}`, day);
const lastDays = (today: Dayjs, days: number) =>
  dated(today, `in the last ${days} days`, today.subtract(days - 1, 'day'), today);

/** The week, the month or the year of a day, or one before it, as far as it has begun. */
function whole(today: Dayjs, unit: Unit, back = 0, day = today): Period {
  const first = startOf(startOf(day, unit).subtract(back, unit), unit);
  const end = first.add(1, unit).subtract(1, 'day');
  const last = end.isAfter(today) ? today : end;
  const name = unit === 'month' ? `in ${first.format('MMMM')}` : `in the ${unit}`;
  const distance = unit === 'month' ? -1 : startOf(today, unit).diff(first, unit);
  const words = [`this ${unit}`, `last ${unit}`][distance] ?? name;
  const isNamed = unit === 'month' && last === end;
  return {
    ...(isNamed ? span(`${name}${yearOf(first, today)}`, first, last) : dated(today, words, first, last)),
    unit,
  };
}

/** The latest day or month of that name that has begun. */
const latest = (day: Dayjs, today: Dayjs, unit: 'year' | 'month' = 'year') =>
  day.isAfter(today) ? day.subtract(1, unit) : day;
const dayOf = (today: Dayjs, name: string, date: string) =>
  latest(today.date(1).month(indexIn(monthNames, name)).date(Number(date)), today);

type Reading = [pattern: string, read: (today: Dayjs, match: string[]) => Period];

/** How days are named, each with how to find them; the longest name is meant. */
const readings = (
  [
    [
      `(?:in )?(?:the )?(?:last|past|previous) (\\d+|${numbers.join('|')}) (day|week|month)s?`,
      (today, [, count = '', unit = 'day']) => {
        const number = Math.min(Math.max(numbers.indexOf(count) + 1 || Number(count), 1), 730);
        const first = today.subtract(number, unit as 'day').add(1, 'day');
        return dated(today, `in the last ${number} ${unit}s`, first, today);
      },
    ],
    ['(?:in )?(?:the )?past (week|month)', (today, [, unit]) => lastDays(today, unit === 'week' ? 7 : 30)],
    ['recent(?:ly)?|lately|these days', (today) => lastDays(today, 30)],
    ['(?:so far )?(?:this|dis) (week|month|year)s?', (today, [, unit = '']) => whole(today, unit as Unit)],
    ['(?:last|previous) (week|month|year)s?', (today, [, unit = '']) => whole(today, unit as Unit, 1)],
    ['(?:the )?(week|month|year) before last', (today, [, unit = '']) => whole(today, unit as Unit, 2)],
    ['todays?|tday|2day', (today) => span('today', today)],
    [
      '(?:(?:this|last|the) )?weekend',
      (today) => {
        const saturday = today.subtract((today.day() + 1) % 7, 'day');
        return dated(today, 'at the weekend', saturday, today.isSame(saturday, 'day') ? today : saturday.add(1, 'day'));
      },
    ],
    ['(?:the )?day before yesterday', (today) => oneDay(today, today.subtract(2, 'day'))],
    ['yest(?:er|a)?days?', (today) => dated(today, 'yesterday', today.subtract(1, 'day'))],
    ['(\\d{1,2}) days? ago', (today, [, count = '']) => oneDay(today, today.subtract(Number(count), 'day'))],
    [`(?:the )?${date}(?: of)? ${month}`, (today, [, date = '', name = '']) => oneDay(today, dayOf(today, name, date))],
    [`${month} ${date}`, (today, [, name = '', date = '']) => oneDay(today, dayOf(today, name, date))],
    [
      'the (\\d{1,2})(?:st|nd|rd|th)',
      (today, [, date = '']) => oneDay(today, latest(today.date(Number(date)), today, 'month')),
    ],
    [
      // "May I…" names no month.
      `(?:(?:last|in|for|and|about|since|from|to|of) |(?!may\\b))${month}s?`,
      (today, [text = '', name = '']) => {
        // "Last December" is none that still lasts.
        const now = text.startsWith('last') ? today.startOf('month').subtract(1, 'day') : today;
        return whole(today, 'month', 0, latest(today.startOf('month').month(indexIn(monthNames, name)), now));
      },
    ],
    [
      `(?:on |last |this )?${weekday}`,
      (today, [, name = '']) =>
        oneDay(today, today.subtract((today.day() - indexIn(dayNames, name) + 7) % 7 || 7, 'day')),
    ],
  ] as Reading[]
).map(([pattern, read]) => ({ pattern: new RegExp(`^(?:${pattern})(?= |$)`), read }));

interface Days {
  period: Period;
  /** How much of the text names them. */
  length: number;
}

/** The days that a text begins with. */
function daysAt(text: string, today: Dayjs): Days | null {
  const found = readings.flatMap(({ pattern, read }) => {
    const match = pattern.exec(text);
    return match ? [{ length: match[0].length, read: () => read(today, match) }] : [];
  });
  const longest = found.sort((a, b) => b.length - a.length)[0];
  return longest ? { period: longest.read(), length: longest.length } : null;
}

/** "1 to 10 December" names the month once. */
const shortSpan = new RegExp(`^${date}(?= (?:to|till|until|and) ${date}(?: of)? ${month})`);

/** The days or the span of days that some plain words begin with. Two that are compared are no span. */
export function periodAt(text: string, day: string, isCompared = false): Days | null {
  const today = dayjs(day);
  const opening = /^(since|from|between|btw) /.exec(text)?.[0] ?? '';
  if (isCompared) return daysAt(text, today);
  const rest = text.slice(opening.length);
  const short = shortSpan.exec(rest);
  const start = short
    ? { period: oneDay(today, dayOf(today, short[3] ?? '', short[1] ?? '')), length: short[0].length }
    : daysAt(rest, today);
  if (!start) return null;

  const after = rest.slice(start.length);
  const joint = (opening ? /^ (to|till|until|and) / : /^ (to|till|until) /).exec(after)?.[0] ?? '';
  const end = joint ? daysAt(after.slice(joint.length), today) : null;
  if (!end && opening !== 'since ') return opening ? null : start;
  const [first, last] = [dayjs(start.period.first), end ? dayjs(end.period.last) : today];
  if (last.isBefore(first)) return null;
  return {
    period: between(today, first, last),
    length: opening.length + start.length + (end ? joint.length + end.length : 0),
  };
}

/** A whole week, from Monday to Sunday: the last one, or one before it. */
export const wholeWeek = (day: string, weeksBefore = 0): Period => whole(dayjs(day), 'week', weeksBefore + 1);

export const recently = (day: string, days = 30): Period =>
  days === 1 ? span('today', dayjs(day)) : lastDays(dayjs(day), days);

export const theDay = (day: string, today: string): Period => oneDay(dayjs(today), dayjs(day));

/** Everything up to today. */
export const always = (day: string, words: string): Period => ({ first: '0000-01-01', last: day, words });

/** The last day of the week or the month that begins then. */
export const lastDayOf = (first: string, unit: 'day' | 'week' | 'month') =>
  written(dayjs(first).add(1, unit).subtract(1, 'day'));

/** The week, the month or the year before, or as many days right before. */
export function before({ first, last, unit }: Period, day: string, asked = unit as string | undefined): Period {
  const [today, start] = [dayjs(day), dayjs(first)];
  if (asked && asked !== 'day') return whole(today, asked as Unit, 1, start);
  const days = dayjs(last).diff(first, 'day') + 1;
  const words = days === 1 ? 'the day before' : `in the ${days} days before`;
  return dated(today, words, start.subtract(days, 'day'), start.subtract(1, 'day'));
}

/** The same days of an earlier week or month, as long as the later one isn't over. */
export function sameDays(later: Period, earlier: Period, day: string): Period {
  const last = dayjs(earlier.first).add(dayjs(day).diff(later.first, 'day'), 'day');
  const isOpen = later.last === day && later.first < day && written(last) < earlier.last;
  return isOpen ? between(dayjs(day), dayjs(earlier.first), last) : earlier;
}

/** What somebody compares with who names one day, week, month or year: that of today, or the one before. */
export function counterpart(period: Period, day: string, isLater: boolean): Period | null {
  if (!period.unit && period.first !== period.last) return null;
  if (!isLater || period.last === day) return before(period, day);
  return period.unit ? whole(dayjs(day), period.unit) : recently(day, 1);
}
