import type { InsightCapability } from '@/records/insights';
import { groupBy } from '../core/lists';
import { sum } from '../core/money';
import { aboutAttention, aboutProfit, aboutRestocking, type Inquiry } from './business-answers';
import { type Facet, isPerson } from './names';
import type { Row, Table } from './tables';
import * as tables from './tables';
import type { Answer } from './wording';

/** A figure that some lines of the books come to. */
export interface Measure {
  /** With "{}" for the figure. What it is narrowed to stands in place of "…", or at the end. */
  say: string;
  of: (rows: readonly Row[]) => number;
  /** What is counted, with its plural where that is irregular; without it, the figure is money. */
  noun?: string;
  /** Figures that not everybody sees who sees the topic. */
  needs?: InsightCapability;
  /** What the first of a ranking did, and what joins the figure with days. */
  most?: string;
  during?: string;
  /** Its name where it is told besides, and its code among the figures of the insights. */
  label?: string;
  metric?: string;
}

/** What the words of a question mean, but for days. The name of goods is a "title" there, any other one a "name". */
export class Said {
  constructor(readonly senses: readonly string[]) {}
  has = (...senses: string[]) => senses.some((sense) => this.senses.includes(sense));
  /** What is counted in "how many sales". */
  after = (sense: string) => (this.has(sense) ? (this.senses[this.senses.indexOf(sense) + 1] ?? '') : undefined);
}

export interface Topic {
  name: string;
  /** Whoever may not see these figures, or lacks the right, gets no answer. */
  needs: InsightCapability;
  right?: string;
  /** Words or kinds of names of which one has to be there, and after a stroke those that may be there, too. */
  words: string;
  fits?: (said: Said, isNamed: (facet: Facet) => boolean) => boolean;
  /**
   * Which days it is about unless some are named: "now" is about none, and "growing" sums tell the latest days, too.
   * Else it is about all that there was.
   */
  days?: 'now' | 'today' | 'growing';
  /** It is told by lines of the books, as far as they have one of the states. */
  table?: Table;
  states?: (said: Said) => string[] | undefined;
  /** The first one that the asker may see is told, the others besides. */
  measures?: (said: Said) => Measure[];
  /** What a total is made up of. */
  parts?: Group;
  /** Or it is told in words of its own. */
  answer?: (inquiry: Inquiry) => Answer;
}

type Time = 'day' | 'week' | 'month';
export type Group = Facet | 'category' | Time | 'of';
export const isTime = (group: Group): group is Time => ['day', 'week', 'month'].includes(group);

const groups: Partial<Record<string, Group>> = {
  ...{ goods: 'product', category: 'category', size: 'size', colour: 'colour', method: 'method', store: 'store' },
  ...{ customer: 'customer', staff: 'seller', supplier: 'supplier', day: 'day', week: 'week', month: 'month' },
  ...{ sale: 'of', order: 'of', spend: 'of' },
};

/** By what the figures are listed: "which customers", "the best day", "who", "what sold best". */
export function groupOf({ senses, has, after }: Said, { parts = 'of', table }: Topic): Group | undefined {
  const isOfStaff =
    has('sell', 'earn', 'collect', 'work', 'late') ||
    after('sale') === 'people' ||
    (after('most') ?? after('least')) === 'sale';
  const person = isOfStaff && !has('buy', 'pay', 'owe') ? 'seller' : 'customer';
  const category = table?.facets === 'purpose' ? 'purpose' : 'category';
  const all: typeof groups = { ...groups, people: person, category };
  const nouns = senses.flatMap((sense, at) => {
    // "The best sales day" is a day.
    const isJoined = (word = '') => ['sale', 'spend', 'goods'].includes(word);
    const next = all[senses[at + 1] ?? ''];
    // But "which products customers buy" are products.
    const group = isJoined(sense) && next && !(sense === 'goods' && isPerson(next)) ? undefined : all[sense];
    return group ? { group, before: senses[isJoined(senses[at - 1]) ? at - 2 : at - 1] ?? '' } : [];
  });
  const isAsked = ({ group, before }: (typeof nouns)[number]) =>
    ['which', 'each', 'most', 'least'].includes(before) ||
    (before === 'what' && ['size', 'colour', 'category'].includes(group)) ||
    (['compare', 'latest', 'earliest'].includes(before) && !['of', 'day', 'week', 'month'].includes(group));
  const asked = nouns.find(isAsked)?.group;
  // "Customer wey buy pass", "the cashier with the most sales"
  const [first] = nouns;
  const isWho = has('most', 'least') && !has('what') && first && !first.before && isPerson(first.group);
  if (isWho && (!asked || asked === 'of')) return first.group;
  // "Who has the most sales?" asks for no sale.
  if (has('who') && (!asked || asked === 'of')) return person;
  if (asked) return asked;
  if (!has('most', 'least', 'each', 'not')) return undefined;
  // "How many customers did not buy" asks for customers, "how many sales did the best day bring" for a day.
  const besides = nouns.find(
    ({ group, before }) => has('not') || (before !== 'many' && ![person, 'of'].includes(group)),
  );
  const isOpen = has('most', 'least') || (has('not') && has('which', 'what', 'many'));
  return besides?.group ?? (isOpen ? parts : undefined);
}

const amount = (say: string, more: Partial<Measure> & { in?: tables.Column } = {}): Measure => ({
  say,
  of: (rows) => sum(rows, (row) => row[more.in ?? 'money'] ?? 0),
  ...more,
});
const number = (say: string, noun: string, more: Partial<Measure> & { status?: string } = {}): Measure => ({
  say,
  noun,
  of: (rows) => new Set(rows.flatMap((row) => (more.status && row.status !== more.status ? [] : row.of))).size,
  ...more,
});

const soldFor = amount('You sold {}', { needs: 'revenue', label: 'Net revenue', metric: 'net_revenue' });
const units = amount('You sold {}', { in: 'units', noun: 'unit', label: 'Units' });
const done = { status: 'completed', label: 'Completed sales', metric: 'sales_count' };
const sales = number('You completed {}', 'sale', done);
const largestSale = amount('You had a largest sale of {}', {
  needs: 'revenue',
  most: 'had the largest sale',
  of: (rows) => Math.max(0, ...groupBy(rows, (row) => row.of).map(([, lines]) => soldFor.of(lines))),
});
/** "Who made the biggest sale?", "which day had it?" */
const isOfLargestSales = ({ has }: Said) =>
  has('single') && has('who', 'staff', 'customer', 'store', 'people', 'day', 'week', 'month');
const pending = number('There are {}', 'pending sale', { status: 'active', label: 'Pending' });
const grossProfit = amount('You made a gross profit of {}', {
  in: 'profit',
  needs: 'profit',
  most: 'brought in the most profit',
});
const forSales = { during: ' for what they bought' };

/** How the products on the shelves are, by the word that asks for it. */
const conditions = {
  low: 'low on stock',
  out: 'sold out',
  expired: 'past the expiry date',
  expiring: 'close to the expiry date',
};
const conditionsIn = ({ has }: Said) => Object.entries(conditions).filter(([state]) => has(state));

/** Words that ask for a total, a list, a ranking or a comparison, by what a table has to know to take them. */
const forms: Record<string, string> = {
  '': 'much is which what many tell have place single most least each compare less change store everywhere together day week month',
  product: 'goods category size colour',
  purpose: 'category',
  seller: 'who people',
  customer: 'who people',
};
export const isForm = (sense: string) => Object.values(forms).some((words) => words.split(' ').includes(sense));

/** The words that a topic needs one of, all that it takes, and what it can be narrowed to. */
export function wordsFor({ words, table }: Topic): Record<'cues' | 'all' | 'facets', string[]> {
  const [cues = [], others = []] = words.split(' / ').map((part) => part.split(' '));
  const facets = table?.facets.split(' ') ?? [];
  const general = table ? ['', ...facets].flatMap((facet) => forms[facet]?.split(' ') ?? []) : [];
  return { cues, all: [...cues, ...others, ...general], facets: [...facets, 'store'] };
}

const topic = (
  name: string,
  needs: InsightCapability,
  words: string,
  more: Omit<Topic, 'name' | 'needs' | 'words'>,
): Topic => ({ name, needs, words, ...more });

/** Everything that the assistant knows. The first topic that takes every word of a question is meant. */
export const topics: Topic[] = [
  topic('attention', 'operations', 'attention / which what', { days: 'now', answer: aboutAttention }),
  topic('restocking', 'operations', 'restock low / which what many goods is place', {
    days: 'now',
    answer: aboutRestocking,
  }),
  topic('losses', 'operations', 'damage lost / get loss', {
    fits: (said, isNamed) => said.has('damage') || isNamed('product') || said.has('goods', 'what'),
    table: tables.ruined,
    states: (said) => ['damage', 'lost'].flatMap((word) => (said.has(word) ? word.replace(/e$/, 'ed') : [])),
    measures({ has }) {
      const how = [has('damage') && 'damaged', has('lost') && 'lost'].filter(Boolean).join(' or ');
      const [pieces, cost] = [
        amount(`{}… got ${how}`, { in: 'units', noun: 'unit' }),
        amount(`Goods… that got ${how} had cost you {}`, { needs: 'cost', label: 'Cost' }),
      ];
      return has('much', 'loss') && !has('many') ? [cost, pieces] : [pieces, cost];
    },
    parts: 'product',
  }),
  topic('budgets', 'expenses', 'budget / left spend ours', {
    right: 'expense_budget.view',
    days: 'now',
    table: tables.budgets,
    measures: () => [amount('Your budgets leave you {}'), amount('', { in: 'price', label: 'Budget' })],
  }),
  topic('bills', 'expenses', 'bill next is / when pay spend ours', {
    fits: (said, isNamed) =>
      said.has('bill') || (isNamed('purpose') && !said.has('title') && (said.has('next') || !said.has('spend'))),
    days: 'now',
    table: tables.bills,
    states: (said) => (said.has('bill') ? ['due'] : undefined),
    measures: () => [amount('You will have to pay {}')],
  }),
  topic('returns', 'sales', 'return / pending customer', {
    // They are counted: "how much money" went back is another question.
    fits: (said) => said.after('much') !== 'much',
    table: tables.returned,
    states: (said) => (said.has('pending') ? ['pending'] : undefined),
    measures: (said) => [number(`There are {}…${said.has('pending') ? ' waiting for approval' : ''}`, 'return')],
    parts: 'product',
  }),
  topic('debts', 'revenue', 'owe / customer sale goods buy latest earliest', {
    table: tables.owed,
    measures: () => [
      amount('Customers owe you {}', { ...forSales, most: 'owes you the most', label: 'Owed', metric: 'amount_due' }),
      number('', 'sale', { label: 'Sales that are not paid in full' }),
    ],
  }),
  topic('orders', 'supplier_metrics', 'order coming missing unanswered supplier / late issue worth latest when', {
    fits: (said, isNamed) =>
      isNamed('supplier') || isNamed('order') || said.has('late', 'issue', 'coming', 'missing', 'unanswered'),
    table: tables.ordered,
    states: (said) => {
      const states = { coming: 'dispatched', unanswered: 'submitted', late: 'late', issue: 'late' };
      return Object.entries(states).flatMap(([sense, state]) => (said.has(sense) ? [[state]] : []))[0];
    },
    measures({ has, after }) {
      const isOfGoods = ['goods', 'title'].includes(after('many') ?? '');
      const pieces = { in: 'units', noun: 'unit' } as const;
      if (has('missing')) return [amount('You still wait for {}', pieces)];
      if (has('coming') && isOfGoods) return [amount('{}… are on their way', pieces)];
      const orders = number(has('late', 'issue') ? 'You have {}' : 'You sent {}', 'order', { label: 'Orders' });
      if (has('late', 'issue')) return [{ ...orders, noun: 'late order' }];
      const say = has('coming') ? 'Goods for {}… are on their way' : 'You ordered goods for {}';
      const worth = amount(say, { needs: 'cost' });
      if (isOfGoods) return [amount('You ordered {}', { ...pieces, in: 'ordered' }), worth];
      return has('many') ? [orders, worth] : [worth, orders];
    },
  }),
  topic('new customers', 'customer_metrics', 'new / customer get work', {
    fits: (said) => said.has('customer'),
    days: 'growing',
    table: tables.known,
    measures: () => [number('You got {}', 'new customer')],
    parts: 'customer',
  }),
  topic('customers', 'customer_metrics', 'customer', {
    fits: (said) => said.has('have') && said.has('many'),
    days: 'now',
    table: tables.known,
    measures: () => [number('You have {}', 'customer')],
    parts: 'customer',
  }),
  topic('attendance', 'employee_metrics', 'work late / staff sale', {
    right: 'store.manage',
    // It counts people, which doesn't tell who came more often.
    fits: (said, isNamed) => (said.has('who', 'staff') || isNamed('seller')) && !said.has('most', 'least', 'compare'),
    days: 'today',
    table: tables.attended,
    states: (said) => (said.has('late') ? ['late'] : undefined),
    measures({ has }) {
      const [did, isOne] = [has('late') ? 'came late' : 'came to work', has('name') && !has('who', 'staff')];
      return isOne
        ? [amount(`You ${did} {}`, { of: (rows) => rows.length, noun: 'time' })]
        : [number(`{} ${did}`, 'person|people')];
    },
    parts: 'seller',
  }),
  topic('expenses', 'expenses', 'spend went pay purpose / ours order latest when pending', {
    fits: (said, isNamed) => said.has('spend') || (isNamed('purpose') && !said.has('is', 'title')),
    days: 'growing',
    table: tables.spent,
    states: (said) => [said.has('pending') ? 'pending' : 'approved'],
    measures: (said) => [
      amount(said.has('pending') ? 'There is {}… waiting for approval' : 'You spent {}', {
        most: 'cost the most',
        label: 'Spent',
        metric: 'total',
      }),
      number('', 'expense', { label: 'Expenses', metric: 'count' }),
    ],
    parts: 'purpose',
  }),
  topic('payments', 'revenue', 'pay collect enter method / how customer staff sale sell earn get', {
    // What lies in the till stands in no book, and neither does who only looked around.
    fits: (said) => !said.has('have') && !(said.has('enter') && said.has('many')),
    days: 'growing',
    table: tables.paid,
    measures: (said) => {
      const payments = amount('Customers paid {}', { ...forSales, most: 'brought in the most' });
      return said.has('many') ? [{ ...sales, say: 'Customers paid for {}' }, payments] : [payments];
    },
    parts: 'method',
  }),
  topic(
    'stock',
    'operations',
    'low out expired expiring left have get place many product worth reserved is price charge / customer',
    {
      fits: (said, isNamed) =>
        (said.has('reserved') ||
          conditionsIn(said).length > 0 ||
          (said.has('worth')
            ? said.has('left', 'place') && !said.has('price')
            : isNamed('product') || said.has('most', 'least'))) &&
        // "How much, the blouse?" may ask for its price, or for what it brought in, and the best one isn't what is left.
        (!said.has('much', 'most', 'least') ||
          said.has('left', 'have', 'place', 'get', 'worth', 'reserved', 'price', 'charge')),
      days: 'now',
      table: tables.stocked,
      states: (said) => (conditionsIn(said).length ? conditionsIn(said).map(([state]) => state) : undefined),
      measures(said) {
        const [condition] = conditionsIn(said);
        if (condition) return [number(`You have {}… ${condition[1]}`, 'product')];
        if (said.has('worth')) return [amount('Your stock… has cost you {}', { needs: 'inventory_value' })];
        if (said.has('reserved')) return [amount('You keep {}… for customers', { in: 'reserved', noun: 'unit' })];
        const lowest = (rows: readonly Row[]) => Math.min(...rows.map(({ price = 0 }) => price));
        const isPrice = said.has('price') || (said.has('is', 'charge') && !said.has('left', 'have', 'place'));
        if (isPrice) return [amount('The lowest price… is {}', { of: lowest, most: 'costs the most' })];
        return [amount('You have {}… left', { in: 'units', noun: 'unit', most: 'has the most left' })];
      },
    },
  ),
  topic('profit', 'profit', 'profit loss lost net / much which what tell earn income have', {
    days: 'growing',
    answer: aboutProfit,
  }),
  topic(
    'sales',
    'sales',
    'sell earn income went sale buy how compare charge spend profit most least each latest earliest not pay pending / customer staff average worth get gross when',
    {
      fits: (said, isNamed) =>
        (!said.has('spend') || isNamed('customer') || said.has('customer', 'people', 'who')) &&
        (!said.has('pay') || isNamed('method')) &&
        (!said.has('pending') || said.has('sale')) &&
        (!said.has('have', 'place', 'left') || said.has('sell', 'sale', 'buy', 'earn', 'income', 'went')) &&
        // Whoever only came in stands in no book, and neither does what could be sold, or was made and isn't sold.
        !(said.has('not') && said.has('much', 'people', 'earn', 'went', 'average')) &&
        (!['people', 'customer'].includes(said.after('many') ?? '') || said.has('buy', 'sell')) &&
        !(said.has('charge', 'profit') && said.has('many')) &&
        !(isOfLargestSales(said) && said.has('least')) &&
        !(said.has('income') && isNamed('seller')) &&
        !(said.has('earn') && !said.has('sale', 'sell') && ['goods', 'title'].includes(said.after('many') ?? '')),
      days: 'growing',
      table: tables.sold,
      states: (said) => (said.has('pending') ? ['active'] : undefined),
      measures(said) {
        if (said.has('pending')) return [pending];
        if (said.has('profit')) return [grossProfit];
        if (isOfLargestSales(said)) return [largestSale];
        const counted = said.after('many');
        // "Who made the most sales?" counts them.
        const isOfSales = said.after('most') === 'sale' && said.has('who', 'staff', 'customer', 'store', 'people');
        if (isOfSales || ['sale', 'customer', 'people'].includes(counted ?? '')) return [sales, soldFor, units];
        // What sells best is a matter of units, who sells the most one of money.
        const byMoney = ['much', 'earn', 'who', 'customer', 'staff', 'store', 'day', 'week', 'month', 'sale'];
        const isRanking = said.has('most', 'least') && !said.has(...byMoney);
        const isOfGoods = said.after('most') === 'title' || said.after('compare') === 'title';
        return counted !== undefined || isRanking || isOfGoods
          ? [units, soldFor, sales]
          : [soldFor, sales, units, pending];
      },
      parts: 'product',
    },
  ),
];

/** What can be asked, what is asked most first. */
export const examples: [needs: InsightCapability, question: string][] = [
  ['sales', 'How much did I sell last week?'],
  ['operations', 'What should I restock?'],
  ['sales', 'What sells best?'],
  ['profit', 'Did I make a profit last month?'],
  ['expenses', 'What did I spend this month?'],
  ['revenue', 'How much cash came in today?'],
  ['revenue', 'Who owes me money?'],
  ['supplier_metrics', 'Are there supplier issues I should review?'],
  ['comparisons', 'Compare my stores.'],
  ['operations', 'What needs my attention?'],
];
