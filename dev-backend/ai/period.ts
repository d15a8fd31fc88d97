import dayjs, { type Dayjs } from 'dayjs';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';

/** Days that a question is about, both included. */
export interface Period {
  first: string;
  last: string;
  /** As a sentence names them: "last week (13 to 19 Dec)". */
  words: string;
  /** Where it is one as a whole, or as far as it has begun. */
  unit?: Unit;
}
type Unit = 'week' | 'month' | 'year';

const dayNames = 'sunday monday tuesday wednesday thursday friday saturday'.split(' ');
const monthNames = 'january february march april may june july august september october november december'.split(' ');
const numbers = 'one two three four five six seven eight nine ten eleven twelve'.split(' ');
/** Words that name days. */
export const calendarWords = [
  ...'yesterday today weekend last this past since between till until ago before week month year'.split(' '),
  ...[...monthNames, ...dayNames, ...numbers].filter((name) => name !== 'may'),
];

export const todayIn = ({ organization, now }: Pick<ReportScope, 'organization' | 'now'>) =>
  dayjs(dayIn(organization.timezone, now));

const indexIn = (names: string[], name = '') => names.findIndex((one) => one.startsWith(name.slice(0, 3)));

function datesOf(first: Dayjs, last: Dayjs, today: Dayjs): string {
  const [from, to] = [first, last].map((day) => day.format(day.isSame(today, 'year') ? 'D MMM' : 'D MMM YYYY'));
  return from === to ? `${from}` : `${first.isSame(last, 'month') ? first.format('D') : from} to ${to}`;
}

const span = (words: string, first: Dayjs, last = first): Period => ({
  first: first.format('YYYY-MM-DD'),
  last: last.format('YYYY-MM-DD'),
  words,
});
const dated = (today: Dayjs, words: string, first: Dayjs, last = first) =>
  span(`${words} (${datesOf(first, last, today)})`, first, last);
export const between = (today: Dayjs, first: Dayjs, last: Dayjs) =>
  span(`from ${datesOf(first, last, today)}`, first, last);
export const oneDay = (today: Dayjs, day: Dayjs) => dated(today, `on ${day.format('dddd')}`, day);
export const lastDays = (today: Dayjs, days: number) =>
  dated(today, `in the last ${days} days`, today.subtract(days - 1, 'day'), today);
export const todayOnly = (today: Dayjs) => span('today', today);

/** The week, which begins on Sunday, the month or the year of a day, or one before it, as far as it has begun. */
export function whole(today: Dayjs, unit: Unit, back = 0, day = today): Period {
  const first = day.startOf(unit).subtract(back, unit);
  const end = first.endOf(unit);
  const last = end.isAfter(today) ? today : end;
  const ago = today.startOf(unit).diff(first, unit);
  const words = [`this ${unit}`, `last ${unit}`][ago] ?? `in the ${unit}`;
  const name = `in ${first.format('MMMM')}`;
  return {
    ...(unit === 'month' && ago && ago < 12 ? span(name, first, last) : dated(today, words, first, last)),
    unit,
  };
}

/** The latest day or month of that name that has begun; none, where there is no such day. */
const latest = (day: Dayjs, today: Dayjs, unit: Unit) => (day.isAfter(today) ? day.subtract(1, unit) : day);
const monthOf = (today: Dayjs, name: string | undefined, now = today) =>
  latest(today.startOf('month').month(indexIn(monthNames, name)), now, 'year');
function dayOf(today: Dayjs, date = '', name?: string): Dayjs | null {
  const month = name ? monthOf(today, name) : today.startOf('month');
  const day = latest(month.date(Number(date)), today, name ? 'year' : 'month');
  return day.date() === Number(date) ? day : null;
}

/** Days that are known by a name. */
const feasts = { '12-24': 'christmas eve', '12-25': 'christmas(?: day)?', '12-26': 'boxing day' };

const month = `(${monthNames.map((name) => `${name.slice(0, 3)}(?:${name.slice(3)})?`).join('|')}|sept)`;
const date = '(\\d{1,2})(?:st|nd|rd|th)?';
const count = `(\\d+|${numbers.join('|')})`;

/** How days are named, each with how to find them; the longest name is meant. */
const readings = Object.entries<(today: Dayjs, words: (string | undefined)[]) => Period | Dayjs | null>({
  [`(?:in|(?:in )?(?:the )?(?:last|past|previous)) ${count} (day|week|month)s?`]: (today, [text = '', unit]) => {
    const number = Math.min(Math.max(numbers.indexOf(text) + 1 || Number(text), 1), 730);
    return dated(today, `in the last ${number} ${unit}s`, today.subtract(number, unit as Unit).add(1, 'day'), today);
  },
  '(?:past|the last) (?:(week)|(year)|month)|recent(?:ly)?|lately|these days': (today, [week, year]) =>
    lastDays(today, week ? 7 : year ? 365 : 30),
  '(?:(last|previous)|this|dis|(?:for|in|of) the(?! \\w+ (?:before|after|of))) (week|month|year)s?': (
    today,
    [last, unit],
  ) => whole(today, unit as Unit, last ? 1 : 0),
  '(?:the )?(week|month|year) before last': (today, [unit]) => whole(today, unit as Unit, 2),
  'todays?|tday|2day|since (?:this )?morning|of the day(?! before)': todayOnly,
  'yest(?:er|a)?days?': (today) => dated(today, 'yesterday', today.subtract(1, 'day')),
  '(?:the )?day before yesterday': (today) => today.subtract(2, 'day'),
  [`(?:(?:in|over|within) )?(?:the )?(?:next|coming) (?:${count} )?(day|week|month)s?`]: (today, [text, unit]) => {
    const number = text ? numbers.indexOf(text) + 1 || Number(text) : 1;
    const [first, last] = text
      ? [today, today.add(number, unit as Unit)]
      : [today.startOf(unit as Unit).add(1, unit as Unit), today.add(1, unit as Unit).endOf(unit as Unit)];
    return dated(today, text ? `in the next ${number} ${unit}s` : `next ${unit}`, first, last);
  },
  tomorrow: (today) => dated(today, 'tomorrow', today.add(1, 'day')),
  ...Object.fromEntries(
    Object.entries(feasts).map(([date, name]) => [
      `(?:(?:on|at|for|this|last) )?${name}`,
      (today: Dayjs) => latest(dayjs(`${today.year()}-${date}`), today, 'year'),
    ]),
  ),
  '(\\d{1,2}) days? ago': (today, [count]) => today.subtract(Number(count), 'day'),
  '(?:over )?(?:(?:this|(last)|the) )?weekend': (now, [last]) => {
    // On a Saturday the last weekend is over.
    const today = last && now.day() % 6 === 0 ? now.subtract(2, 'day') : now;
    const saturday = today.subtract((today.day() + 1) % 7, 'day');
    return dated(today, 'at the weekend', saturday, today.isSame(saturday, 'day') ? today : saturday.add(1, 'day'));
  },
  [`(?:the )?${date}(?: of)? ${month}`]: (today, [date, name]) => dayOf(today, date, name),
  [`(?:the )?first of ${month}`]: (today, [name]) => dayOf(today, '1', name),
  [`${month} ${date}`]: (today, [name, date]) => dayOf(today, date, name),
  '(?:the )?(\\d{1,2})(?:st|nd|rd|th)': (today, [date]) => dayOf(today, date),
  // "May I…" names no month, and "last December" is none that still lasts.
  [`(?:(last|in|for|and|about|since|from|to|of) |(?!may\\b))${month}s?`]: (today, [link, name]) => {
    const now = link === 'last' ? today.startOf('month').subtract(1, 'day') : today;
    return whole(today, 'month', 0, monthOf(today, name, now));
  },
  [`(?:on |last |(this) )?(${dayNames.join('|')})`]: (today, [current, name]) =>
    today.subtract((today.day() - indexIn(dayNames, name) + 7) % 7 || (current ? 0 : 7), 'day'),
}).map(([pattern, read]) => ({ pattern: new RegExp(`^(?:${pattern})(?= |$)`), read }));

interface Days {
  period: Period;
  /** What follows them. */
  rest: string;
}

/** The days that a text begins with. */
function daysAt(text: string, today: Dayjs): Days | null {
  const matches = readings.flatMap(({ pattern, read }) => {
    const match = pattern.exec(text);
    return match ? { match, read, length: match[0].length } : [];
  });
  const [longest] = matches.sort((a, b) => b.length - a.length);
  const days = longest?.read(today, longest.match.slice(1));
  if (!days) return null;
  return { period: 'first' in days ? days : oneDay(today, days), rest: text.slice(longest?.length).trim() };
}

/** The days or the span of days that some plain words begin with. Two that are compared are no span. */
export function periodAt(text: string, today: Dayjs, isCompared = false, spoken?: Period): Days | null {
  const [same, span] =
    /^(?:(?:on|in|at) )?(?:then|(?:that|(?:the )?same) (?:(day|week|month)|time))(?= |$)/.exec(text) ?? [];
  if (same) {
    // "That week" may be the one of a day.
    const around = spoken && span && span !== 'day' ? whole(today, span as Unit, 0, dayjs(spoken.first)) : spoken;
    const isIn = spoken && around && spoken.last <= around.last && (span !== 'day' || spoken.first === spoken.last);
    return isIn ? { period: around, rest: text.slice(same.length).trim() } : null;
  }
  const [isAsked, unit] = /^(?:the )?(?:(day|week|month|year|one) |(?=\w+ that))before(?: that)?$/.exec(text) ?? [];
  if (spoken && isAsked) {
    // After "the last seven days", "the week before" may be several.
    const isVague = unit && unit !== 'one' && spoken.first !== spoken.last && (unit === 'day' || !spoken.unit);
    return isVague ? null : { period: before(spoken, today, unit), rest: '' };
  }
  if (isCompared) return daysAt(text, today);
  const opening = /^(since|from|between|btw) /.exec(text)?.[0] ?? '';
  // "1 to 10 December" names the month once.
  const short = new RegExp(`^${date}(?= (?:to|till|until|and) \\S+(?: of)? ${month})`);
  const named = text.slice(opening.length).replace(short, (words, _, name) => `${words} ${name}`);
  const start = daysAt(named, today);
  if (!start) return null;
  const joint = (opening ? /^(to|till|until|and) / : /^(to|till|until) /).exec(start.rest)?.[0] ?? '';
  const ending = start.rest.slice(joint.length);
  const end = joint ? daysAt(ending, today) : null;
  if (!end && opening !== 'since ') return named === text ? start : null;
  const [first, latest] = [dayjs(start.period.first), end ? dayjs(end.period.last) : today];
  // "From Monday to Wednesday" may end today.
  const isName = dayNames.some((name) => ending.startsWith(name));
  const last = latest.isBefore(first) && isName && latest.diff(today, 'day') === -7 ? today : latest;
  return last.isBefore(first) ? null : { period: between(today, first, last), rest: (end ?? start).rest };
}

/** What is still to come: "this week" to its end, and "on Monday" the next one. */
export function coming(period: Period, today: Dayjs): Period {
  const words = period.words.replace(/ \(.*/, '');
  if (period.unit) return { ...period, words, last: dayjs(period.first).endOf(period.unit).format('YYYY-MM-DD') };
  const isPast = period.words.startsWith('on ') && today.diff(period.last, 'day') < 8;
  return isPast && today.isAfter(period.last, 'day') ? oneDay(today, dayjs(period.first).add(7, 'day')) : period;
}

/** The week, the month or the year before, or as many days. */
function before({ first, last, unit, words }: Period, today: Dayjs, named?: string): Period {
  const start = dayjs(first);
  const asked = named === 'one' ? unit : (named ?? unit);
  if (asked && asked !== 'day') return whole(today, asked as Unit, 1, start);
  const days = dayjs(last).diff(first, 'day') + 1;
  // After a Saturday, "the one before" is a Saturday.
  const step = named === 'one' && words.startsWith('on ') ? 7 : days;
  const from = start.subtract(step, 'day');
  return days === 1 ? oneDay(today, from) : between(today, from, from.add(days - 1, 'day'));
}

/** The same days of an earlier week or month, as long as the later one isn't over. */
export function sameDays(later: Period, earlier: Period, today: Dayjs): Period {
  const last = dayjs(earlier.first).add(today.diff(later.first, 'day'), 'day');
  const isOpen = today.isSame(later.last, 'day') && later.first < later.last && last.isBefore(earlier.last);
  return isOpen ? between(today, dayjs(earlier.first), last) : earlier;
}

/** What somebody compares with who names one day, week, month or year: that of today, or the one before. */
export function counterpart(period: Period, today: Dayjs, isLater: boolean): Period | null {
  if (!period.unit && period.first !== period.last) return null;
  if (!isLater || today.isSame(period.last, 'day')) return before(period, today);
  return period.unit ? whole(today, period.unit) : todayOnly(today);
}
