import { capitalize, counted } from '@/core/formats/text';
import { dayIn, dayMs, daysAfter } from '../core/days';
import { cents } from '../core/money';
import { type Asked, linesOf, restOf, type Slice, slicesOf } from './lines';
import { type Facet, facets, isOfGoods, isPerson, type Named } from './names';
import { always, before, lastDayOf, type Period, recently, sameDays, theDay } from './period';
import type { Row } from './tables';
import { type Group, groupOf, isTime, type Measure, Said, topics } from './topics';
import { type Answer, bold, change, type Figure, from, moneyIn, plain, tell } from './wording';

/** How a sentence joins what a figure is narrowed to. */
const links: Record<Facet, string> = {
  product: 'of ',
  size: 'in size ',
  colour: 'in ',
  customer: 'to ',
  seller: 'through ',
  method: 'by ',
  purpose: 'on ',
  supplier: 'from ',
  order: 'on ',
  store: 'in ',
};

/** What is ranked, and what the first and the last did, where the measure has no words of its own. */
const ends: Partial<Record<Group, [noun: string | undefined, most: string, least: string]>> = {
  customer: ['customer', 'bought the most', 'bought the least'],
  seller: ['colleague', 'sold the most', 'sold the least of those who sold anything'],
  store: ['store', 'sold the most', 'sold the least'],
  day: ['day', 'brought in the most', 'brought in the least of those with sales'],
  week: ['week', 'brought in the most', 'brought in the least of the whole weeks'],
  month: ['month', 'brought in the most', 'brought in the least of the whole months'],
  of: [undefined, 'was the largest sale', 'was the smallest sale'],
};

const together = new Intl.ListFormat('en');
const listed = (named: readonly Pick<Named, 'label'>[] = []) => together.format(named.map(({ label }) => plain(label)));

/** Counts the lines of the books that a question is about, and says what they come to. */
export function tellFigures(asked: Asked): Answer | null {
  const { scope, topic, about } = asked;
  const measures = topic.measures?.(new Said(about.senses)) ?? [];
  const [measure, ...others] = measures.filter(({ needs }) => !needs || scope.sees[needs]);
  if (!measure) return null;
  // What was never paid may still have to be.
  const bills = topic.name === 'expenses' && !about.periods.length && topics.find(({ name }) => name === 'bills');
  if (bills && !linesOf(asked, always('9999', '')).length) return tellFigures({ ...asked, topic: bills });
  const telling = new Telling(asked, measure, others);
  if (about.periods.length < 2 || !telling.isSplit) return telling.answer();
  // By customer, by day or the like, each span of days is told by itself.
  const answers = about.periods.map((period) => tellFigures({ ...asked, about: { ...about, periods: [period] } }));
  return tell(answers.map((answer) => answer?.content).join('\n\n'));
}

class Telling {
  private period: Period;
  /** By what a word like "who" or several names split the figure. */
  private group: Group | undefined;
  readonly isSplit: boolean;

  constructor(
    private asked: Asked,
    private measure: Measure,
    private others: Measure[],
    private topic = asked.topic,
    private about = asked.about,
    private said = new Said(about.senses),
    private today = dayIn(asked.scope.organization.timezone, asked.scope.now),
  ) {
    const several = facets.find((facet) => (about.only[facet]?.length ?? 0) > 1);
    const group = groupOf(said, topic);
    // "What sold best, shoes or bags?" asks for one of these two, and "which month was better, May or June?" as well.
    const isChoice =
      !group ||
      (several &&
        (group === 'of' || (group === topic.parts && isOfGoods(several)) || (isPerson(group) && said.has('compare'))));
    const isOfDays = about.periods.length > 1 && said.has('which') && group && isTime(group);
    this.group = isOfDays ? undefined : isChoice ? (several ?? group) : group;
    this.isSplit = this.group !== several;
    const usual = topic.days === 'today' ? recently(today, 1) : always(today, topic.days === 'growing' ? 'so far' : '');
    this.period = about.periods[0] ?? usual;
  }

  answer(): Answer {
    const { said, group } = this;
    const [, second] = this.about.periods;
    if (second) return this.change(second);
    if (said.has('not') && group) return this.rest(group);
    if (said.has('average')) return this.average();
    return (
      (said.has('latest', 'earliest') && this.end()) ||
      (said.has('most', 'least', 'compare') && group && this.first(group)) ||
      this.total()
    );
  }

  /** The figure, what it is made up of, and what else there is to tell of the same lines. */
  private total(period = this.period, rows = this.lines(period)): Answer {
    const { topic, measure, others, today, group, said } = this;
    const isOpen = period.words === 'so far' && !said.has('pending');
    if (!rows.length && !measure.noun && topic.days === 'now') return tell(`Nothing is noted${this.narrowed()}.`);
    const sentence = this.sentence(this.show(rows));
    const isTold = ([slice, other]: Slice[]) =>
      slice?.label && !other && sentence.toLowerCase().includes(slice.label.toLowerCase());
    // Sales are named with their customers.
    const parts = this.slices(rows, group === 'customer' && !topic.parts ? 'of' : (group ?? topic.parts ?? 'of'));
    const slices = isTold(parts) && rows[0]?.product ? this.slices(rows, 'product') : parts;
    const isEnd = said.has('latest', 'earliest');
    const isAsked = group || topic.days !== 'growing' || isEnd || said.has('what', 'which', 'tell');
    const isList = !isTold(slices) && (isAsked || slices.length <= 3);
    const latest = isOpen && !group ? [recently(today, 1), recently(today)] : [];
    const figures = [measure, ...others].filter(({ metric }) => metric);
    return tell(
      `${sentence}${this.during(period)}${topic.days === 'growing' && !isOpen && !isEnd ? this.step(rows) : ''}.`,
      {
        list: [
          ...latest.map((days) => `${capitalize(days.words)}: ${bold(this.show(this.lines(days)))}`),
          ...(isList ? this.list(slices, 12) : []),
          ...others.map((one) => one.label && one.of(rows) > 0 && `${one.label}: ${bold(this.value(rows, one))}`),
        ],
        evidence: from(
          `${capitalize(topic.name)}${this.narrowed()}${this.during(period)}`,
          ...figures.map((one): Figure => [one.metric ?? '', one.label ?? '', this.value(rows, one)]),
        ),
      },
    );
  }

  /** The last time, or the first. Whoever has owed the longest is looked for among those who have a name. */
  private end(): Answer | undefined {
    const isLast = this.said.has('latest');
    const isMeant = (row: Row) => isLast || !this.said.has('who') || this.slices([row], 'customer')[0]?.label;
    const momentOf = ({ at, day = '' }: Row) => at ?? day;
    const rows = this.lines(this.period).filter((row) => this.measure.of([row]) && isMeant(row));
    const row = rows.sort((a, b) => momentOf(a).localeCompare(momentOf(b))).at(isLast ? -1 : 0);
    if (!row?.day) return undefined;
    const same = rows.filter((one) => momentOf(one) === momentOf(row));
    const told = this.total(theDay(row.day, this.today), same);
    return { ...told, content: `The ${isLast ? 'latest' : 'earliest'} one: ${told.content}` };
  }

  /** Who or what comes first, or last: several, where they come to the same. */
  private first(group: Group): Answer | undefined {
    const { said, measure, period, today, topic } = this;
    const isLeast = said.has('least', 'less');
    const isNamed = (this.about.only[group as Facet]?.length ?? 0) > 1;
    // Part of a week is no weak one, and what nobody bought sold worst.
    const isCut = (day: string) =>
      isTime(group) &&
      (day < this.begun(period) || [period.last, daysAfter(today, -1)].some((last) => lastDayOf(day, group) > last));
    const ranked = this.slices(this.lines(period), group)
      .filter(({ label, rows }) => label && (isNamed || topic.days === 'now' || measure.of(rows)))
      .filter(({ key }) => !isLeast || !isCut(String(key)))
      .concat(isLeast && !isNamed ? this.unsold(group) : [])
      .sort((a, b) => (isLeast ? -1 : 1) * (measure.of(b.rows) - measure.of(a.rows)));
    const [first] = ranked;
    // "Who sold the most?" "And Ngozi?"
    if (!first || (ranked.length === 1 && first.label === this.about.only[group as Facet]?.[0]?.label))
      return undefined;
    const same = ranked.filter(({ rows }) => measure.of(rows) === measure.of(first.rows));
    const [noun = [measure, ...this.others].find((one) => one.noun && one.noun !== 'unit')?.noun ?? '', ...verbs] =
      ends[group] ?? [group, 'sold best', 'sold worst'];
    // What got damaged or was ordered the most didn't sell best.
    const [most, least] = topic.name === 'sales' ? verbs : ['had the most', 'had the least'];
    const verb = isLeast ? (measure.most?.replace('most', 'least') ?? least) : (measure.most ?? most);
    const did = same.length > 1 ? verb?.replace(/^has/, 'have').replace(/^(owe|cost)s/, '$1') : verb;
    const names = same.length > 3 ? counted(same.length, noun) : listed(same);
    const figure = `${bold(this.show(first.rows))}${same.length > 1 ? ' each' : ''}`;
    const next = same.length > 5 && ranked[same.length];
    return tell(`${bold(names)} ${did}${this.narrowed(group)}${this.during(period)}: ${figure}.`, {
      list: this.list(ranked, Math.max(5, Math.min(same.length, 12))),
      next: next && `After them comes ${plain(next.label)}: ${bold(this.show(next.rows))}.`,
    });
  }

  /** What nobody bought, or who bought nothing. */
  private rest(group: Group): Answer {
    const rest = this.unsold(group);
    const [noun = ''] = ends[group] ?? [group];
    const [who, no] = rest.length ? [bold(counted(rest.length, noun)), 'no '] : [`Every ${noun}`, ''];
    const what = `${group === 'customer' ? 'purchases' : 'sales'}${this.narrowed()}`;
    return tell(`${who} had ${no}${what}${this.during(this.period)}.`, { list: this.list(rest, 40) });
  }
  private unsold = (group: Group) => restOf(this.asked, group, this.period);

  /** Two spans of days, the later one first. One that isn't over is held against as many days. */
  private change(second: Period): Answer {
    const [later, earlier] = [this.period, second].sort(
      (a, b) => b.last.localeCompare(a.last) || b.first.localeCompare(a.first),
    ) as [Period, Period];
    const same = sameDays(later, earlier, this.today);
    const [now, then] = [later, same].map((days) => this.measure.of(this.lines(days))) as [number, number];
    const difference = cents(now - then);
    const step = difference
      ? `${bold(this.text(Math.abs(difference)))} ${difference > 0 ? 'more' : 'less'}`
      : 'as much';
    const isSum = same === earlier && !this.said.has('compare') && earlier.last < later.first;
    return tell(
      `${this.sentence(this.text(now))}${this.during(later)}, and ${bold(this.text(then))}${this.during(same)}: ${step}.`,
      {
        next: [
          same !== earlier && `It was ${bold(this.show(this.lines(earlier)))}${this.during(earlier)} as a whole.`,
          later.first === this.today && 'Today is not over yet.',
          isSum && `Together: ${bold(this.text(cents(now + then)))}.`,
        ],
      },
    );
  }

  /** Of a sale, or of a day. */
  private average(): Answer {
    const { period, measure } = this;
    const rows = this.lines(period);
    const done = rows.filter(({ status }) => status === 'completed');
    const [sum, count, unit] = this.said.has('day')
      ? [measure.of(rows), (Date.parse(period.last) - Date.parse(this.begun(period))) / dayMs + 1, 'day']
      : [measure.of(done), new Set(done.map((row) => row.of)).size, 'completed sale'];
    return tell(
      `${this.sentence(`${this.text(count ? cents(sum / count) : 0)} a ${unit}`)} on average${this.during(period)}.`,
    );
  }

  /** The first day of a period, as far as the books go back. */
  private begun({ first }: Period): string {
    const { data, scope } = this.asked;
    const sales = scope.stores.flatMap((store) => data.sales.where('store', store)[0]?.sold_at ?? []);
    const opening = dayIn(scope.organization.timezone, sales.sort()[0] ?? scope.now);
    return first > opening ? first : opening;
  }

  private lines = (days: Period): Row[] => linesOf(this.asked, days);

  private slices(rows: readonly Row[], by: Group): Slice[] {
    const slices = slicesOf(this.asked, rows, by, this.about.only[by as Facet]);
    // What lies ahead comes in its order, and so do days that follow each other.
    if (this.topic.name === 'bills' || isTime(by)) return slices;
    const order = ({ label, rows }: Slice) => (label ? this.measure.of(rows) : Number.NEGATIVE_INFINITY);
    return slices.sort((a, b) => order(b) - order(a));
  }

  private text(value: number, { noun }: Measure = this.measure): string {
    const [one = '', many = `${one}s`] = noun?.split('|') ?? [];
    if (!noun) return moneyIn(this.asked.scope.organization.currency)(value);
    return value ? counted(value, one, many) : `no ${many}`;
  }
  private show = (rows: readonly Row[], measure = this.measure) => this.text(measure.of(rows), measure);
  private value = (rows: readonly Row[], measure: Measure) =>
    measure.noun ? measure.of(rows) : this.show(rows, measure);

  /** What is but one of each, or nothing at all, is only named. */
  private list(slices: readonly Slice[], most: number) {
    const isOne = (measure: Measure) => slices.every(({ rows }) => measure.of(rows) <= (measure.noun ? 1 : 0));
    const more = this.others.find((other) => !other.noun !== !this.measure.noun && !isOne(other));
    const shown = slices.slice(0, most).map(({ label, rows }) => {
      const name = capitalize(plain(label)) || 'Without a name';
      if (isOne(this.measure)) return bold(name);
      return `${name}: ${bold(this.show(rows))}${more?.of(rows) ? `, ${this.show(rows, more)}` : ''}`;
    });
    return [...shown, slices.length > most && `${slices.length - most} more`];
  }

  /** "You sold ₦12,300 of Shoes to Musa", "Samuel sold ₦12,300". */
  private sentence(figure: string): string {
    const names = this.about.only[this.doer] ?? [];
    const [text, rest] = [this.measure.say.replace('{}', bold(figure)), this.narrowed(this.doer)];
    const said = text.includes('…') ? text.replace('…', rest) : text + rest;
    if (!names.length) return said.replace(/\w/, (letter) => letter.toUpperCase()).replace('are **1 ', 'is **1 ');
    const owes = names.length > 1 ? ' owe ' : ' owes ';
    return said.replace(/^(You|Customers) /, `${listed(names)} `).replace(' owe ', owes);
  }
  private get doer(): Facet {
    return this.measure.say.startsWith('Customers') ? 'customer' : 'seller';
  }
  private narrowed(told?: Group): string {
    const { only } = this.about;
    return facets
      .filter((facet) => only[facet] && (facet !== told || (isOfGoods(facet) && only[facet].length === 1)))
      .map((facet) => ` ${links[facet]}${facet === 'method' ? listed(only[facet]).toLowerCase() : listed(only[facet])}`)
      .join('')
      .replace(' by cash', ' in cash');
  }
  private during({ words }: Period): string {
    const { during = '' } = this.measure;
    return words && this.topic.days !== 'now' ? `${during} ${words}` : '';
  }

  /** Against the days before, as far as the books go back. Part of a day says little beside a whole one. */
  private step(rows: readonly Row[]): string {
    const earlier = sameDays(this.period, before(this.period, this.today), this.today);
    if (this.begun(earlier) > earlier.first || this.period.first === this.today) return '';
    return change(this.measure.of(rows), this.measure.of(this.lines(earlier)), earlier.words);
  }
}
