import dayjs from 'dayjs';
import { capitalize, counted } from '@/core/formats/text';
import { grants } from '../core/access';
import type { Data } from '../core/data';
import { groupBy } from '../core/lists';
import { cents } from '../core/money';
import type { ReportScope } from '../insights/scope';
import { type Facet, facets, type Named, type Only } from './names';
import { between, lastDays, oneDay, type Period, sameDays, todayIn, todayOnly, whole } from './period';
import type { About } from './reading';
import { type Group, known, type Measure, type Row, stocked, type Topic } from './topics';
import { type Answer, bold, moneyIn, plain, tell } from './wording';

/** What is asked of the books, and by whom. */
interface Asked {
  data: Data;
  scope: ReportScope;
  topic: Topic;
  about: About;
}

/** Lines of the books that have something in common. */
interface Slice extends Named {
  rows: Row[];
}

const says = ({ about }: Asked, ...senses: string[]) => senses.some((sense) => about.senses.includes(sense));
const isOf = (row: Row, facet: Group, { keys }: Named) =>
  !(facet in row) || [row[facet as Facet] ?? ''].flat().some((key) => keys.includes(key ?? ''));

/** The lines that a question is about. */
function linesIn(
  asked: Asked,
  { first, last }: Period,
  rows = asked.topic.rows,
  state = asked.topic.measures[asked.about.measure]?.state,
): Row[] {
  const { data, scope, topic, about } = asked;
  return rows(data, { ...scope, first, last }).filter(
    (row) =>
      (!state || [row.status].flat().includes(state)) &&
      (!row.day || topic.days === 'now' || (row.day >= first && row.day <= last)) &&
      facets.every((facet) => about.only[facet]?.some((choice) => isOf(row, facet, choice)) ?? true),
  );
}

const formats: Partial<Record<Group, string>> = {
  ...{ hour: '', weekday: 'dddd', day: 'dddd, D MMM', week: '[Week of] D MMM', month: 'MMMM YYYY' },
};

const clockOf = ({ scope }: Asked, at: string) =>
  new Date(at).toLocaleString('en-GB', { timeZone: scope.organization.timezone, timeStyle: 'short' });

/** Between which hours something happened, by a clock on the wall. */
function hourOf(asked: Asked, { at = '' }: Row): string {
  const hour = Number(clockOf(asked, at).slice(0, 2));
  return `${hour}:00 to ${hour + 1}:00`;
}

/** Some lines by customer, by day or by whatever else is asked for. What has no name there comes without a label. */
function slicesOf(asked: Asked, rows: readonly Row[], by: Group): Slice[] {
  const named = asked.about.only[by as Facet] ?? [];
  if (named[1] || by === 'store')
    return named.map((one) => ({ ...one, rows: rows.filter((row) => isOf(row, by, one)) }));
  const startOf = (row: Row) => dayjs(row.day).startOf(by as 'day');
  const keyOf = (row: Row) =>
    by === 'hour'
      ? hourOf(asked, row)
      : formats[by]
        ? startOf(row).format(formats[by])
        : ([row[by as Facet]].flat()[0] ?? '');
  return groupBy(rows, keyOf).map(([key, own]) => {
    return { keys: [key], label: (by === 'of' && own[0]?.title) || String(key), rows: own };
  });
}

const goods = ['category', 'product', 'size', 'colour'];

/** Goods on the shelves, or customers, whether anything was sold of them or not. */
function allOf(asked: Asked, period: Period, by: Group): Row[] {
  const register = asked.topic.name !== 'sales' ? null : by === 'customer' ? known : goods.includes(by) && stocked;
  const rows = register ? linesIn(asked, { ...period, first: '' }, register, '') : [];
  return rows.flatMap((row) => (row.units === 0 ? [] : { ...row, of: undefined, units: 0, money: 0 }));
}

/** Of a completed sale, or of a day on which there was something. */
const averageOf = ({ say, of, noun }: Measure, by: 'day' | 'of'): Measure => ({
  ...{ noun, say: `${say} ${by === 'day' ? 'a day' : 'a completed sale'} on average` },
  of(rows) {
    const done = rows.filter(({ status }) => by === 'day' || status === 'completed');
    return cents(of(done) / Math.max(1, new Set(done.map((row) => row[by])).size));
  },
});

/** The figure that a question asks for, and those that are told besides, as far as the asker may see them. */
function measuresOf(asked: Asked): Measure[] {
  const { scope, topic, about } = asked;
  const wanted = topic.measures[about.measure];
  const seen = topic.measures.filter(({ needs }) => !needs || scope.sees[needs]);
  const isBeside = ({ label, kind, status }: Measure) => label && (kind === wanted?.kind || (!wanted?.kind && status));
  // Whoever may not see sums hears how many there were.
  const main =
    seen.find((one) => one === wanted) ?? (says(asked, 'money', 'worth', 'cost') ? null : seen.find(isBeside));
  if (!main) return [];
  if (says(asked, 'average')) return [averageOf(main, says(asked, 'day') || about.by === 'day' ? 'day' : 'of')];
  return [main, ...seen.filter((one) => one !== main && isBeside(one) && (!main.status || one.status))];
}

const listed = (named: readonly Pick<Named, 'label'>[] = []) =>
  new Intl.ListFormat('en').format([...new Set(named.map(({ label }) => plain(label)))]);

/** How a sentence joins what a figure is narrowed to. */
const links: Record<Facet, string> = {
  ...{ product: 'of', size: 'in size', colour: 'in', customer: 'to', seller: 'with', method: 'by' },
  ...{ purpose: 'on', supplier: 'from', of: 'on', store: 'in' },
};

export const facetsOf = (only: Only, besides?: Facet | false) =>
  facets
    .flatMap((facet) =>
      only[facet] && facet !== besides && !(only.of && !/of|store/.test(facet))
        ? ` ${links[facet]} ${listed(only[facet])}`
        : [],
    )
    .join('')
    .replace('by cash', 'in cash');

/** "You sold ₦12,300 of Shoes to Musa", "Samuel sold ₦12,300". */
function sentence(asked: Asked, { say }: Measure, figure: string): string {
  const doer = /^You/.test(say) ? 'seller' : /^Customers/.test(say) && 'customer';
  const names = doer && asked.about.only[doer];
  const note = says(asked, 'earn') && /^You sold/.test(say) ? ' (before costs)' : '';
  const text = say.replace('{}', bold(figure) + note);
  const rest = facetsOf(asked.about.only, doer);
  const all = (text.includes('…') ? text.replace('…', rest) : text + rest).trim().replace('are **1 ', 'is **1 ');
  return names ? all.replace(/^\w+/, listed(names)).replace(' owe ', names[1] ? ' owe ' : ' owes ') : capitalize(all);
}

function show({ scope }: Asked, { noun }: Measure, value: number): string {
  if (!noun) return moneyIn(scope.organization.currency)(value);
  return value ? counted(value, noun) : `no ${noun}s`;
}

const stepTo = (asked: Asked, measure: Measure, now: number, then: number) =>
  now === then
    ? 'just as much'
    : `${bold(show(asked, measure, Math.abs(cents(now - then))))} ${now < then ? 'less' : 'more'}`;

/** One span of days against another. One that isn't over is held against as many days. */
function tellBoth(asked: Asked, measure: Measure, later: Period, earlier: Period) {
  const same = sameDays(later, earlier, todayIn(asked.scope));
  const valueIn = (period: Period) => measure.of(linesIn(asked, period));
  const [now, then] = [valueIn(later), valueIn(same)];
  const [first, second, all] = [now, then, valueIn(earlier)].map((value) => show(asked, measure, value));
  const both = `${sentence(asked, measure, first ?? '')} ${later.words}, and ${bold(second ?? '')} ${same.words}`;
  const isSum = !says(asked, 'compare') || says(asked, 'together');
  const sum = isSum && `Together: ${bold(show(asked, measure, cents(now + then)))}.`;
  const next = same === earlier ? sum : `It was ${bold(all ?? '')} ${earlier.words} as a whole.`;
  // "That day" is the better one.
  return { ...tell(`${both}: ${stepTo(asked, measure, now, then)}.`, { next }), days: now < then ? earlier : later };
}

/** The days or hours that some lines have in common, as a sentence names them. */
function timeOf(asked: Asked, group: Group, { label, rows }: Slice, during: Period): Period {
  const [today, day] = [todayIn(asked.scope), dayjs(rows[0]?.day)];
  if (group === 'day') return oneDay(today, day);
  if (group === 'week' || group === 'month') {
    const all = whole(today, group, 0, day);
    const [first = '', last = ''] = [[all.first, during.first].sort()[1], [all.last, during.last].sort()[0]];
    return first === all.first && last === all.last ? all : between(today, dayjs(first), dayjs(last));
  }
  return {
    ...during,
    words: `${group === 'hour' ? 'from' : 'on'} ${label}${group === 'hour' ? '' : 's'} ${during.words}`.trim(),
  };
}

/** The size and colour that a line is about. */
const kindIn = (row: Row = {}): Only =>
  Object.fromEntries(
    (['product', 'size', 'colour'] as const).flatMap((facet) => {
      const [key] = [row[facet]].flat();
      return key ? [[facet, [{ label: String(key), keys: [key] }]]] : [];
    }),
  );

/** Counts the lines of the books that a question is about, and says what they come to. */
export function tellFigures(asked: Asked): (Answer & Pick<About, 'first' | 'top' | 'bought' | 'days'>) | null {
  const { scope, topic, about } = asked;
  const [measure, ...others] = measuresOf(asked);
  if (!measure) return null;
  const [later, earlier] = about.periods;
  if (later && earlier) return tellBoth(asked, measure, later, earlier);

  const today = todayIn(scope);
  const has = (...senses: string[]) => says(asked, ...senses);
  const isNow = topic.days === 'now' || topic.days === 'ahead';
  const words = measure.status || topic.days !== 'growing' || has('pending') ? '' : '(all days so far)';
  const always = { first: '0000-01-01', last: '9999', words };
  const usual =
    topic.days === 'today' && !has('most', 'least') ? todayOnly(today) : has('not') ? lastDays(today, 30) : always;
  const end = has('latest') ? 'latest' : has('earliest') && 'earliest';
  let period = later ?? usual;
  let rows = linesIn(asked, period);
  if (end) {
    const dated = rows.filter((row) => measure.of([row]));
    const momentOf = ({ at, day = '' }: Row) => at ?? day;
    const moments = dated.map(momentOf).sort();
    rows = dated.filter((row) => momentOf(row) === moments.at(end === 'latest' ? -1 : 0));
    if (rows[0]?.day) period = oneDay(today, dayjs(rows[0].day));
  }
  const isDated = topic.days !== 'ahead' || !rows[0] || rows[0].day;
  const clock = end && rows[0]?.at ? `, ${clockOf(asked, rows[0].at)}` : '';
  const during = period.words && isDated ? ` ${period.words}${clock}` : '';
  if (
    !rows[0] &&
    (end ||
      about.only.of ||
      topic.days === 'ahead' ||
      (!measure.state && (topic.name === 'orders' || ((isNow || measure.kind) && !measure.noun))))
  )
    return tell(`There ${/s$/.test(topic.name) ? 'are' : 'is'} no ${topic.name}${facetsOf(about.only)}${during}.`);

  const by = about.by === 'customer' && !grants(scope.standing, 'customer.view') ? 'of' : about.by;
  // "What sold best, shoes or bags?" asks for one of these two, and each size has a price of its own.
  const several = facets.find((facet) => about.only[facet]?.[1]);
  // Goods that run out are listed by how many are left, the fewest first.
  const isEach = measure.noun === 'variant' && !/store|category/.test(by ?? '');
  const each = (isEach && topic.measures[0]) || measure;
  const isOne = rows[0]?.text || isEach || measure.say.includes('lowest');
  const group =
    (isOne ? 'of' : !by || by === 'of' ? several : by) ??
    by ??
    topic.parts ??
    (has('what') && / supplier/.test(topic.facets) ? 'product' : 'of');
  const isSplit = Boolean(by ?? several);
  const [isNot, isLeast] = [has('not'), isEach || has('least', 'less')];
  const isRanking = isSplit && !isNot && !rows[0]?.text && !isEach && has('most', 'least', 'compare');
  // What nobody bought sold worst, and part of a week is no weak one.
  const isMeant = ({ label, rows }: Slice) =>
    isNot
      ? !rows.some(({ units }) => units)
      : !isRanking || (label && !(isLeast && formats[group] && today.isSame(rows[0]?.day, group as 'day')));
  const all = isNot || (isRanking && isLeast && !several) ? [...rows, ...allOf(asked, period, group)] : rows;
  const parted = slicesOf(asked, all, group);
  if (by && by !== 'of' && !end && rows[0] && !isNot && !parted.some(({ label }) => label))
    return tell(`The books name no ${by}${facetsOf(about.only)}${during}.`);
  const rankOf = ({ label, rows }: Slice) => (label ? each.of(rows) * (isLeast ? -1 : 1) : Number.NEGATIVE_INFINITY);
  const isInTime = !isRanking && formats[group] !== undefined;
  // Days follow each other.
  const slices = parted
    .filter(isMeant)
    .sort((a, b) => (isInTime ? `${a.rows[0]?.day}`.localeCompare(`${b.rows[0]?.day}`) : rankOf(b) - rankOf(a)));
  const [top, second, third] = slices;
  const first = isRanking && top ? slices.filter((slice) => rankOf(slice) === rankOf(top)) : slices;
  const kind = group !== 'category' ? group : topic.facets.includes('product') ? 'product' : 'purpose';

  // "The most: You sold ₦12,300 to Musa Okeke": what comes first is told as if it had been asked for.
  const isFirst = isRanking && top && second;
  const value = measure.of(isFirst ? top.rows : rows);
  const figure = value || topic.name !== 'debts' ? show(asked, measure, value) : 'nothing';
  const named = [...first.slice(0, 3), ...(first[3] ? [{ label: counted(first.length - 3, 'other'), keys: [] }] : [])];
  const time = isFirst && formats[group] !== undefined && !first[1] && timeOf(asked, group, top, period);
  const lead = isFirst ? `The ${isLeast ? 'least' : 'most'}${first[1] ? ', each' : ''}: ` : '';
  const only = isFirst && !time ? { ...about.only, [kind]: named } : about.only;
  const sizes = has('price') ? ['cheapest', 'dearest'] : ['smallest', 'biggest'];
  const tellFirst = (): string => {
    const what = goods.includes(group) ? ' in stock' : '';
    if (isNot) return `${bold(counted(slices.length, group))}${what} had no sales${facetsOf(about.only)}${during}`;
    if (rows[0]?.text && !second) return rows[0].text;
    const ones = listed(end ? slicesOf(asked, rows, 'of') : named);
    if (end) return `The ${end} one${facetsOf(about.only, 'of')}: ${ones}, ${bold(figure)}${during}`;
    if (isFirst && group === 'of')
      return `The ${sizes[isLeast ? 0 : 1]} one${facetsOf(about.only)}${during}: ${ones}, ${bold(figure)}`;
    const say = rows.every((row) => measure.of([row]) === value) ? measure.say.replace('lowest ', '') : measure.say;
    const told = sentence({ ...asked, about: { ...about, only } }, { ...measure, say }, figure);
    return `${lead}${told}${time ? ` ${time.words}` : during}`;
  };
  // Whoever asks "when" hears that first.
  const isDay = has('when') && !isRanking && !rows[0]?.text && (end || by === 'day');
  const days = [...new Set(isDay ? rows.map(({ day }) => day) : [])].sort().map((day) => dayjs(day).format('D MMM'));
  const dated = days[0] ? `${bold(days[3] ? `${days[0]} to ${days.at(-1)}` : days.join(', '))}: ` : '';
  const headline = dated + tellFirst();
  const step =
    isFirst &&
    second &&
    !third &&
    !first[1] &&
    `, ${stepTo(asked, measure, value, measure.of(second.rows))} than ${plain(second.label)}`;

  // What is but one of each, or nothing at all, is only named.
  const isSingle = slices.every(({ rows }) => each.of(rows) <= (measure.noun && !isEach ? 1 : 0));
  const more = others.findLast((other) => other.kind === measure.kind && !other.noun !== !measure.noun);
  const line = ({ label, rows }: Slice) => {
    const name = capitalize(plain(label)) || 'Without a name';
    if (rows[0]?.text || isSingle) return rows[0]?.text ?? bold(name);
    const besides = more?.of(rows) ? `, ${show(asked, more, more.of(rows))}` : '';
    return `${name}: ${bold(show(asked, each, each.of(rows)))}${besides}`;
  };
  const isAsked = isSplit || end || topic.days !== 'growing' || has('what', 'which', 'tell') || slices.length <= 3;
  const isTold = !second && top?.label && (rows[0]?.text || headline.includes(plain(top.label)));
  const shown = isAsked && !isTold ? slices.slice(0, isNot ? 40 : 12) : [];
  // Only what is approved counts as spent.
  const isSpent = topic.name === 'expenses' && !measure.kind && !isRanking;
  const waits = isSpent ? measure.of(linesIn(asked, period, topic.rows, 'pending')) : 0;
  const sumOf = (one: Measure) => (one.noun ? one.of(rows) : show(asked, one, one.of(rows)));
  // What one customer owes for, or has come for last.
  const isOfOne = end || about.only.of || (topic.name === 'debts' && about.only.customer?.length === 1);
  const bought =
    /debts|sales|payments/.test(topic.name) &&
    (topic.name === 'debts' && group === 'customer' && first.length === 1 ? top?.rows : isOfOne && rows);
  // What "it" or "she" may be.
  const buyers = slicesOf(asked, rows, 'customer').filter(({ label }) => label);
  const isShelf = topic.name.endsWith('stock') && group === 'of';
  const isFacet = facets.some((facet) => facet === kind);
  const spoken =
    (end && { of: slicesOf(asked, rows, 'of'), ...(buyers.length === 1 && { customer: buyers }) }) ||
    (isShelf && isRanking && (first[1] ? { product: first } : kindIn(top?.rows[0]))) ||
    (isSplit && !isShelf && isFacet && { [kind]: about.isSeveral ? slices : first });
  const source = `${capitalize(topic.name)}${facetsOf(about.only)}${during}`;
  return {
    ...tell(`${headline}${step || ''}.`, {
      list: [
        ...shown.map(line),
        shown.length > 0 && slices.length > shown.length && `${slices.length - shown.length} more`,
        waits > 0 && `Waiting for approval: ${bold(show(asked, measure, waits))}`,
        ...(isRanking || isNot ? [] : others).map((one) => one.of(rows) > 0 && `${one.label}: ${bold(sumOf(one))}`),
      ],
      evidence: [measure, ...others].flatMap((one) =>
        one.metric && one.label ? { source, metric: one.metric, label: one.label, value: sumOf(one) } : [],
      ),
    }),
    ...(end && { days: period }),
    ...(time && /^(day|week|month)$/.test(group) && { days: time }),
    ...(spoken && { first: spoken }),
    top: isShelf ? kindIn(top?.rows[0]) : top && isFacet ? { [kind]: [top] } : undefined,
    ...(bought && bought.length > 0 && { bought: slicesOf(asked, bought, 'of') }),
  };
}
