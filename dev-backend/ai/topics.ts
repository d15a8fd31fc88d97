import dayjs from 'dayjs';
import type { InsightCapability } from '@/records/insights';
import { grants } from '../core/access';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { cents, sum } from '../core/money';
import { expensesIn } from '../expenses/figures';
import { budgetRecord, isFor, isOpenTo } from '../expenses/records';
import { templatesOf } from '../expenses/setup';
import { financeOf } from '../insights/finance';
import { agedStock } from '../insights/inventory';
import type { ReportScope } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { costOf, debtsIn, soldIn } from '../insights/sold';
import { lateOrders, ordersOf } from '../insights/suppliers';
import { inventoryOf, isLow, movementsOf, worthOf } from '../inventory/stock';
import { names, type StockedVariant, stockedVariants } from '../products/records';
import { receivedOf } from '../purchases/records';
import type { SaleItemRow, SaleRow } from '../sales/rows';
import { netPrice, unitsOf } from '../sales/totals';
import { type Facet, type Key, kindOf, peopleIn } from './names';
import { wantedGoods } from './restock';
import { bold, moneyIn, plain } from './wording';

type Column = 'money' | 'units' | 'profit' | 'price' | 'cost' | 'ordered' | 'missing';

/** A line of the books: what it can be found by, and what it comes to. */
export type Row = Partial<Record<Facet, Key | null | (Key | null | undefined)[]>> & {
  day?: string;
  /** The moment, where more than the day is known. */
  at?: string;
  /** How a list calls what it is a part of, or all that a list says of it. */
  title?: string;
  text?: string;
  status?: string | (string | false)[];
  /** Whom an expense was paid to. */
  vendor?: string;
} & Partial<Record<Column, number>>;

/** A figure that some lines of the books come to. */
export interface Measure {
  /** With "{}" for the figure. What it is narrowed to stands in place of "…", or at the end. */
  say: string;
  of: (rows: readonly Row[]) => number;
  /** What is counted; without it, the figure is money. */
  noun?: string;
  /** Only lines of this state are counted. */
  status?: string;
  /** Words that ask for just this figure; those that belong together stand between strokes. */
  on?: string;
  /** Figures that not everybody sees who sees the topic. */
  needs?: InsightCapability;
  /** Its name where it is told besides, and its code among the figures of the insights. */
  label?: string;
  metric?: string;
}

export type Group = Facet | 'category' | 'vendor' | 'hour' | 'weekday' | 'day' | 'week' | 'month';

/** Something that the assistant knows. */
export interface Topic {
  name: string;
  /** Whoever may not see these figures gets no answer. */
  needs: InsightCapability;
  /**
   * Words of which one has to be said, after a slash those that may be, and after another those with which something
   * else is meant. Words that belong together stand between strokes; "@" and a facet is a name.
   */
  words: string;
  /**
   * Which days it is about unless some are named: "now" is about none, "ahead" about what is still to come, and
   * "growing" sums tell of the latest days, too. Else it is about all that there was.
   */
  days?: 'now' | 'ahead' | 'today' | 'growing';
  /** What it can be narrowed to beside stores, and the lines that tell it: those of one state where a word asks for it. */
  facets: string;
  rows: (data: Data, scope: ReportScope) => Row[];
  states?: Record<string, string>;
  /** The first one is told unless another is asked for. */
  measures: Measure[];
  /** What a total is made up of, and who is meant by "who", unless it is a customer or one of the staff. */
  parts?: Group;
  who?: Group;
  /** A question that it answers. */
  example?: string;
}

type More = Partial<Measure> & { in?: Column };
const amount = (say: string, more: More = {}): Measure => ({
  say,
  of: (rows) => sum(rows, (row) => row[more.in ?? 'money'] ?? 0),
  ...more,
});
const pieces = (say: string, more: More = {}) => amount(say, { in: 'units', noun: 'unit', ...more });
const unique = (rows: readonly Row[], by: Facet, isMeant: (row: Row) => unknown = () => true) =>
  new Set(rows.flatMap((row) => (isMeant(row) ? (row[by] ?? []) : []))).size;
const number = (say: string, noun: string, more: More = {}): Measure => ({
  say,
  noun,
  of: (rows) => unique(rows, 'of', ({ status }) => !more.status || status === more.status),
  ...more,
});

const goods = 'product category size colour';
const staff = 'seller who people';
const buyers = 'customer who people';

const dayOf = ({ organization }: ReportScope, moment: string) => dayIn(organization.timezone, moment);

function factsOf(data: Data, scope: ReportScope, { sale_ref: of, sold_at: at, store, ...sale }: SaleRow) {
  const people = peopleIn(data, scope);
  const [customer, seller] = [people.customer.get(sale.customer ?? 0), people.seller.get(sale.sold_by)];
  const title = [of, customer, scope.sees.employee_metrics && `sold by ${seller}`].filter(Boolean).join(', ');
  return { of, title, customer, seller, store, day: dayOf(scope, at), at };
}

function goodsOf(data: Data, { variant: id, product_title }: Pick<SaleItemRow, 'variant' | 'product_title'>) {
  const variant = data.variants.get(id);
  const product = data.products.get(variant?.product);
  return variant && product ? kindOf(product, variant) : { product: product_title };
}

/** Expenses, each by its category, its title and whom it was paid to. What belongs to no store counts for each. */
const spent = (data: Data, scope: ReportScope): Row[] =>
  expensesIn({ data, ...scope }, scope.store).map(({ id: of, title, status, expense_date: day, amount, ...row }) => {
    const category = data.expenseCategories.get(row.category)?.name;
    const vendor = data.expenseVendors.get(row.vendor)?.name;
    const purpose = [category, title, vendor];
    const named = { of, title: `${title} (${dayjs(day).format('D MMM')})`, purpose, category, vendor };
    return { ...named, status, store: row.store ?? scope.stores, day, money: amount };
  });

/** Each size and colour on the shelves as it is right now. */
export function stocked(data: Data, scope: ReportScope): Row[] {
  const { expired, expiring } = agedStock(data, scope);
  return stockedVariants(data, scope.stores).map(({ store, product, variant }) => {
    const stock = inventoryOf(data, store, variant.id);
    const units = stock.available_qty;
    const isIn = (some: StockedVariant[]) => some.some((one) => one.store === store && one.variant === variant);
    return {
      ...{ ...kindOf(product, variant), store, of: `${store} ${variant.id}`, title: names(product, variant).label },
      ...{ units, price: variant.price.final, cost: variant.price.cost },
      profit: cents(variant.price.final - variant.price.cost),
      money: worthOf(data, movementsOf(data, store, variant.id)),
      status: [
        ...[units <= 0 && 'sold out', isLow(stock) && 'low on stock'],
        ...[isIn(expired) && 'expired', isIn(expiring) && 'close to the expiry date'],
      ],
    };
  });
}

export const known = (data: Data, scope: ReportScope): Row[] =>
  scope.stores
    .flatMap((store) => data.customers.where('store', store))
    .map(({ id: of, store, created_at }) => {
      return { of, customer: peopleIn(data, scope).customer.get(of), store, day: dayOf(scope, created_at) };
    });

const lowest = (column: Column) => (rows: readonly Row[]) => Math.min(...rows.map((row) => row[column] ?? 0));

type Rest = Omit<Topic, 'name' | 'needs' | 'facets'>;
const topic = (name: string, needs: InsightCapability, facets: string, own: Rest) => ({ name, needs, facets, ...own });

/** What deserves a look, as the insights say it. */
const told = (codes: RegExp): Omit<Rest, 'words'> => ({
  days: 'now',
  rows: (data, scope) =>
    signalsOf(data, scope)
      .filter(({ code }) => codes.test(code))
      .map((one) => ({ of: one.code, text: `${bold(plain(one.title))}: ${plain(one.detail)}` })),
  measures: [number('{}… to look at', 'thing')],
});

/** The first topic that takes every word of a question is meant. */
export const topics: Topic[] = [
  topic('attention', 'operations', '', { words: 'attention', ...told(/./) }),
  topic('approvals', 'sales', '', { words: 'pending', ...told(/_pending$/) }),
  topic('low stock', 'operations', goods, {
    words: 'restock / product low deadline / latest|earliest|when',
    example: 'What should I restock?',
    days: 'ahead',
    rows: (data, scope) =>
      wantedGoods(data, scope).map(({ store, variant, title, left, sold, coming, least, quantity }) => {
        const besides = [coming && `, ${coming} on the way`, least > sold && `, twice the minimum is ${least}`];
        const text = `${plain(title)}: ${bold(quantity)} (${left} left, ${sold} sold in 30 days${besides.filter(Boolean).join('')})`;
        return { ...goodsOf(data, { variant, product_title: title }), of: `${store} ${variant}`, text };
      }),
    measures: [
      number('You have {} low on stock…. To order for a month, or up to twice the minimum', 'variant', {
        ...{ label: 'Low on stock', metric: 'low_stock_count' },
      }),
    ],
  }),
  topic('debts', 'revenue', `${buyers} ${staff} of`, {
    words:
      'owe|pay @customer / sale product buy sell earn / sell what most|pay much|pay what|pay how|pay days|pay latest|@method',
    example: 'Who owes me money?',
    rows: (data, scope) => debtsIn(data, scope).map(({ sale, due }) => ({ ...factsOf(data, scope, sale), money: due })),
    measures: [
      amount('Customers owe you {}', { label: 'Owed', metric: 'amount_due' }),
      number('There are {}… that are not paid in full', 'sale', { label: 'Sales that are not paid in full' }),
      number('There are {}… that are not paid in full', 'sale', { on: '#customer|#people' }),
    ],
  }),
  topic('orders', 'supplier_metrics', `${goods} supplier of`, {
    words:
      'order|coming|missing|arrived|supplier late|name @of|spend @supplier' +
      ' / late worth get cost spend pending purchase / purchase @product|many order missing|when coming|when missing|when arrived|what arrived|which arrived|many arrived|customer|people|spend supplier|missing money|coming days|missing days',
    example: 'Are there supplier issues I should review?',
    rows(data, scope) {
      const late = lateOrders(data, scope);
      return ordersOf(data, scope).flatMap((order) =>
        data.purchaseOrderLines.where('order', order.id).map((line) => ({
          ...kindOf(line.goods.product, line.goods.variant),
          ...{ supplier: data.organizations.get(order.supplier)?.name, store: order.store, of: order.reference },
          title: `${order.reference} (${order.status})`,
          day: dayOf(scope, order.submitted_at ?? ''),
          status: [order.status, late.includes(order) && 'late', order.status !== 'completed' && 'open'],
          money: line.quantity * Number(line.unit_price),
          ...{ ordered: line.quantity, units: line.quantity - receivedOf(data, line) },
          missing: cents((line.quantity - receivedOf(data, line)) * Number(line.unit_price)),
        })),
      );
    },
    who: 'supplier',
    states: {
      'pending|open|missing|coming product|coming @product': 'open',
      'coming order|coming which|coming what': 'dispatched',
      late: 'late',
    },
    measures: [
      amount('Your % orders… come to {}', { needs: 'cost', label: 'Worth' }),
      number('You sent {} %…', 'order', { label: 'Orders' }),
      pieces('You ordered {}', { in: 'ordered', label: 'Units' }),
      amount('What you still wait for… comes to {}', {
        ...{ in: 'missing', needs: 'cost' },
        on: 'missing much|missing worth|missing cost',
      }),
      pieces('You still wait for {}', { on: 'missing|arrived|coming product|coming @product' }),
      number('You have {}', 'late order', { on: 'late' }),
    ],
  }),
  topic('returns', 'sales', `${goods} ${buyers} of`, {
    words: 'return / sale product customer buy get pending times',
    days: 'growing',
    rows: (data, scope) =>
      data.returns
        .filter(({ store, status }) => scope.stores.includes(store) && status !== 'rejected')
        .flatMap(({ id, sale: of, items, status, refund, created_at: at }) => {
          const sale = data.sales.get(of);
          return items.flatMap(({ line, quantity: units }, index) => {
            const item = sale?.items.find((one) => one.id === line);
            if (!sale || !item) return [];
            const money = index || status === 'pending' ? 0 : refund.amount;
            const own = { of: id, title: item.title, day: dayOf(scope, at), at, status, units, money };
            return { ...factsOf(data, scope, sale), ...goodsOf(data, item), ...own };
          });
        }),
    states: { pending: 'pending' },
    measures: [
      pieces('Customers brought back {}'),
      amount('You paid customers back {}', { needs: 'revenue', on: 'much|money|pay' }),
      number('Customers brought back goods for {}', 'return', { on: '#return' }),
      number('{}… for approval', 'return', { status: 'pending', label: 'Waiting for approval' }),
    ],
  }),
  topic('losses', 'operations', goods, {
    words: 'damaged|lost / product have get',
    days: 'now',
    rows: (data, { stores }) =>
      stockedVariants(data, stores).flatMap(({ store, product, variant }) => {
        const { damaged_qty, lost_qty } = inventoryOf(data, store, variant.id);
        const own = { ...kindOf(product, variant), store, of: variant.id, title: names(product, variant).label };
        return [
          { ...own, status: 'damaged', units: damaged_qty },
          { ...own, status: 'lost', units: lost_qty },
        ].filter(({ units }) => units);
      }),
    states: { damaged: 'damaged', lost: 'lost' },
    measures: [
      pieces('{} %… can’t be sold'),
      ...['damaged', 'lost'].map((state) => ({
        ...{ say: '{}', noun: 'unit', label: `Of these ${state}` },
        of: (rows: readonly Row[]) => sum(rows, ({ status, units = 0 }) => (status === state ? units : 0)),
      })),
    ],
  }),
  topic('phone numbers', 'customer_metrics', buyers, {
    words: 'phone @customer / customer get have',
    days: 'now',
    rows: (data, scope) =>
      known(data, scope).map((row) => {
        const phone = data.customers.get(Number(row.of))?.phone;
        return { ...row, text: `${plain(`${row.customer}`)}: ${phone ? bold(plain(phone)) : 'no phone number'}` };
      }),
    measures: [number('These are {}', 'phone number')],
  }),
  topic('budgets', 'expenses', 'purpose', {
    words: 'budget / spend left over is get',
    days: 'ahead',
    rows(data, scope): Row[] {
      const { organization, standing, store, stores } = scope;
      const money = moneyIn(organization.currency);
      const own = data.expenseBudgets
        .where('organization', organization.id)
        .filter((row) => isOpenTo(standing, row.store) && isFor(store, row.store));
      return (grants(standing, 'expense_budget.view') ? own : []).map((row) => {
        const { category_name: name, spent, amount, remaining: rest } = budgetRecord(data, row);
        const remaining = Number(rest);
        const end = remaining < 0 ? `${bold(money(-remaining))} too much` : `${bold(money(remaining))} left`;
        return {
          ...{ of: row.id, purpose: name, store: row.store ?? stores, money: remaining },
          text: `${plain(name)}: ${money(spent)} of ${money(amount)} spent, ${end}`,
        };
      });
    },
    measures: [
      number('You spent more than planned in {}', 'budget', {
        of: (rows) => rows.filter(({ money = 0 }) => money < 0).length,
      }),
      amount('You have {} left in your budgets', { on: 'much|left|money' }),
    ],
  }),
  topic('bills', 'expenses', 'purpose', {
    words: 'bill / spend next pay get name',
    days: 'ahead',
    rows: (data, scope) =>
      templatesOf({ data, ...scope }, scope.store)
        .filter(({ is_active }) => is_active)
        .map(({ id: of, title, category_name, next_due_date: day, amount, ...row }) => {
          const money = Number(amount);
          const text = `${plain(title)}: ${bold(moneyIn(scope.organization.currency)(money))}, due on ${dayjs(day).format('dddd, D MMM')}`;
          const purpose = [category_name, title, data.expenseVendors.get(row.vendor)?.name];
          return { of, purpose, day, money, text, store: row.store ?? scope.stores };
        }),
    measures: [amount('You have to pay {}'), number('You have to pay {}', 'bill', { on: '#bill' })],
  }),
  topic('new customers', 'customer_metrics', buyers, {
    words: 'customer new|people new / get buy',
    days: 'today',
    rows: known,
    measures: [number('You got {}', 'new customer')],
    parts: 'customer',
  }),
  topic('first purchases', 'customer_metrics', buyers, {
    words: 'debut / customer buy come enter many',
    days: 'today',
    rows: (data, scope) =>
      known(data, scope).flatMap((row) => {
        const days = data.sales.where('customer', Number(row.of)).map(({ sold_at }) => dayOf(scope, sold_at));
        return days[0] ? { ...row, day: days.sort()[0] } : [];
      }),
    measures: [number('For the first time, there came {}', 'customer')],
    parts: 'customer',
  }),
  topic('customers', 'customer_metrics', buyers, {
    words: 'customer have|customer who|customer which|customer together / customer / most|least|latest',
    days: 'now',
    rows: known,
    measures: [number('You have {}', 'customer')],
    parts: 'customer',
  }),
  topic('expenses', 'expenses', 'purpose category of', {
    words:
      'spend|order @purpose|cost|pay @purpose|collect @purpose / pay collect purchase vendor who ours latest have / @product|@customer|customer|people|spend who',
    example: 'What did I spend this month?',
    days: 'growing',
    who: 'vendor',
    rows: spent,
    states: { '': 'approved', pending: 'pending' },
    measures: [
      amount('You spent {}', { label: 'Spent', metric: 'total' }),
      number('You had {}', 'expense', { label: 'Expenses', metric: 'count' }),
      amount('There is {}… waiting for approval', { on: 'pending' }),
    ],
    parts: 'purpose',
  }),
  topic('payments', 'revenue', `method ${buyers} ${staff} of`, {
    words:
      'enter|pay much|pay money|pay what|pay which|pay who|pay many|pay when|pay how|collect|method|@method / how customer sale sell earn get times / have|left|enter who|enter people|enter @seller|enter many',
    example: 'How much cash came in today?',
    days: 'growing',
    // The money that moved for sales, less what went back the same way. An exchange moves none.
    rows: (data, scope) =>
      soldIn(data, scope).flatMap(({ sale, totals: { status } }) =>
        data.payments.where('sale', sale.id).flatMap(({ method, type, amount }) => {
          const row = { ...factsOf(data, scope, sale), method, status, money: type === 'sale' ? amount : -amount };
          return method === 'exchange' ? [] : row;
        }),
      ),
    measures: [
      amount('Customers paid {}… for what they bought'),
      number('Customers paid for {}', 'completed sale', { status: 'completed', label: 'Completed sales' }),
    ],
    parts: 'method',
  }),
  topic('stock', 'operations', goods, {
    words:
      'low|out|expired|expiring|left|have product|have @product|place @product|worth' +
      '|price @product|charge @product|is @product|cost @product|price most|price least|apiece @product / get product much / worth price|charge compare',
    days: 'now',
    rows: stocked,
    states: { low: 'low on stock', out: 'sold out', expired: 'expired', expiring: 'close to the expiry date' },
    measures: [
      pieces('You have {}… left'),
      amount('Your stock %… has cost you {}', { needs: 'inventory_value', on: 'worth|money' }),
      number('You have {} %…', 'variant', { on: 'low|out|expired|expiring' }),
      amount('The lowest cost price… is {}', { of: lowest('cost'), needs: 'cost', on: 'ours' }),
      amount('The lowest price… is {}', { of: lowest('price'), on: 'price|charge|cost|is|apiece' }),
    ],
  }),
  topic('unit profits', 'profit', goods, {
    words: 'profit apiece @product|earn apiece @product / is product',
    days: 'now',
    rows: stocked,
    measures: [amount('The lowest profit on one unit… is {}', { of: lowest('profit') })],
  }),
  topic('profit', 'profit', '', {
    words: 'profit / earn sale sell / many|stores|each store|most store|day|week|month|when',
    example: 'Did I make a profit last month?',
    days: 'growing',
    rows(data, scope) {
      const [gross, net] = [Number(financeOf(data, scope).gross_profit), Number(financeOf(data, scope).net_profit)];
      return [
        { of: 'Gross profit', money: gross },
        { of: 'Running the business', money: cents(net - gross) },
      ];
    },
    measures: [amount('You made a profit of {}', { label: 'Net profit', metric: 'net_profit' })],
    parts: 'of',
  }),
  topic('sales', 'sales', `${goods} ${buyers} ${staff} method of`, {
    words:
      'how|sell|sale|busy|earn|buy|spend @customer|spend customer|spend who|charge|profit' +
      ' / gross pending pay worth get customer people store product how average not spend times' +
      ' / sell spend|sale spend|pay spend|charge many|profit many|people earn|not much|not earn|not average|when earn|earn colour|earn size|earn many @product|earn many product|buy with',
    example: 'How much did I sell last week?',
    days: 'growing',
    // What customers keep or still get of each line of their sales.
    rows: (data, scope) =>
      soldIn(data, scope).flatMap(({ sale, totals: { status } }) => {
        const method = data.payments.where('sale', sale.id).map((payment) => payment.method);
        return sale.items.map((item) => {
          const units = unitsOf(data, item);
          const money = sale.free ? 0 : netPrice(item, units);
          const profit = cents(money - costOf(data, item));
          const kept = units.sold - units.returned - units.released;
          return { ...factsOf(data, scope, sale), ...goodsOf(data, item), method, status, money, profit, units: kept };
        });
      }),
    states: { pending: 'active' },
    measures: [
      amount('You sold {}', { needs: 'revenue', label: 'Net revenue', metric: 'net_revenue' }),
      number('You completed {}', 'sale', { status: 'completed', label: 'Completed sales', metric: 'sales_count' }),
      pieces('You sold {}', { label: 'Units' }),
      number('You made {}', 'sale', {
        of: (rows) => unique(rows, 'of', ({ units }) => units),
        on: 'busy',
      }),
      ...[
        number('You had {} known by name for sales…', 'customer', { of: (rows) => unique(rows, 'customer') }),
        number('', 'sale', { of: (rows) => unique(rows, 'of', (row) => !row.customer), label: 'Sales without a name' }),
        number('', 'sale', { label: 'Sales altogether' }),
      ].map((measure) => ({ ...measure, on: '#customer|#people' })),
      number('There are {}', 'pending sale', { status: 'active', on: 'pending', label: 'Pending' }),
      amount('You made a gross profit of {}', { in: 'profit', needs: 'profit', on: 'profit' }),
    ],
    parts: 'product',
  }),
];
