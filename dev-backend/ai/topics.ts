/*
 * Turns sales, stock, orders, expenses and other records into lines of one shape, and declares for
 * each topic which lines answer it and which figures they come to. A topic's rows function reads
 * the data within the scope, and its measures then work on nothing but the lines they are handed,
 * so the same figure can be taken of all lines or of some. A line has to fill the columns that its
 * topic's measures read, because a column left out counts as 0. The order of the topics decides
 * which one answers when several could.
 */
import dayjs from 'dayjs';
import type { InsightCapability } from '@/records/insights';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { cents, sum } from '../core/money';
import { expensesIn } from '../expenses/figures';
import { billsOf } from '../expenses/setup';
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

/**
 * The numbers that a line can carry. The helper amount sums one of them by its name, and money
 * unless told otherwise.
 */
type Column = 'money' | 'units' | 'profit' | 'price' | 'cost' | 'ordered' | 'missing';

/** A line of the books: what it can be found by, and what it comes to. */
export type Row = Partial<Record<Facet, Key | null | (Key | null | undefined)[]>> & {
  day?: string;
  /** The moment, where more than the day is known. */
  at?: string;
  /** How a list calls what it is a part of, or all that a list says of it. */
  title?: string;
  /**
   * Filled by topics that word a whole line themselves, such as bills or low stock. It holds
   * Markdown, so names have to go through plain before they are put in.
   */
  text?: string;
  /**
   * Either one state or several that hold at once, where false is left by a condition that failed.
   * A measure's status is compared with === in number, so it matches a single string and not a
   * list.
   */
  status?: string | (string | false)[];
} & Partial<Record<Column, number>>;

/** A figure that some lines of the books come to. */
export interface Measure {
  /** With "{}" for the figure. What it is narrowed to stands in place of "…", or at the end. */
  say: string;
  /**
   * Gets whichever lines are meant, possibly none, and must not count on their order.
   */
  of: (rows: readonly Row[]) => number;
  /** What is counted; without it, the figure is money. */
  noun?: string;
  /** Only lines of this state are counted. */
  status?: string;
  /**
   * How it is asked for: the words of a question beside names and days, in any order. Each group of a line has to be
   * said, but for those with "?"; "@" and a facet is a name, "#" and a noun "how many" of these, and "*" whatever lists
   * a figure or makes a ranking of it. Without a line, it is only told besides.
   */
  asks?: string;
  /** Only figures of one kind are told besides each other. */
  kind?: string;
  /** Of which state the lines are that it is about. */
  state?: string;
  /** Figures that not everybody sees who sees the topic. */
  needs?: InsightCapability;
  /** Its name where it is told besides, and its code among the figures of the insights. */
  label?: string;
  metric?: string;
}

export type Group = Facet | 'category' | 'hour' | 'weekday' | 'day' | 'week' | 'month';

/** Something that the assistant knows. */
export interface Topic {
  name: string;
  /** Whoever may not see these figures gets no answer. */
  needs: InsightCapability;
  /**
   * Which days it is about unless some are named: "now" is about none, "ahead" about what is still to come, and
   * "growing" sums tell of the latest days, too. Else it is about all that there was.
   */
  days?: 'now' | 'ahead' | 'today' | 'growing';
  /** What it can be narrowed to beside stores, and the lines that tell it: those of one state where a word asks for it. */
  facets: string;
  /**
   * Several lines may share one "of", as an order has a line for each of its goods. Counts
   * therefore go by distinct "of" and not by the number of lines.
   */
  rows: (data: Data, scope: ReportScope) => Row[];
  measures: Measure[];
  /** What a total is made up of, and who is meant by "who", unless it is a customer or one of the staff. */
  parts?: Group;
  who?: Group;
  /** A question that it answers. */
  example?: string;
}

/**
 * The column in "in" is read by amount; number counts references and takes no notice of it.
 */
type More = Partial<Measure> & { in?: Column };
/**
 * Makes a measure that sums one column. Whatever is in more is spread last, so an "of" given there
 * replaces the sum, which is how the lowest prices of the stock topic are made.
 */
const amount = (say: string, more: More = {}): Measure => ({
  say,
  // A line without the column adds 0: lines with missing 12.5 and no missing at all come to 12.5.
  of: (rows) => sum(rows, (row) => row[more.in ?? 'money'] ?? 0),
  ...more,
});
/**
 * The defaults stand before the spread, so a caller can sum another column and still speak of
 * units, as "You ordered" does with ordered.
 */
const pieces = (say: string, more: More = {}) => amount(say, { in: 'units', noun: 'unit', ...more });
/**
 * Counts distinct values of a facet. A list counts with each of its entries, null and undefined
 * with none, so lines with 7, 7, 8 and null give 2. The result of isMeant is taken as true or
 * false, so a number returned there leaves out the lines where it is 0.
 */
const unique = (rows: readonly Row[], by: Facet, isMeant: (row: Row) => unknown = () => true) =>
  new Set(rows.flatMap((row) => (isMeant(row) ? (row[by] ?? []) : []))).size;
/**
 * Makes a measure that counts references instead of summing a column. An "of" passed in more
 * replaces the counting below, and with it the check of the status.
 */
const number = (say: string, noun: string, more: More = {}): Measure => ({
  say,
  noun,
  // A sale with three completed lines counts once, as all three carry the same reference. Without
  // a status, lines of every state count.
  of: (rows) => unique(rows, 'of', ({ status }) => !more.status || status === more.status),
  ...more,
});

/**
 * Facets are written as one string with spaces between them, so that topics can join these groups
 * with their own words in a template.
 */
const goods = 'product category size colour';
/**
 * Both "who" and "people" stand here and among the buyers, so a topic that takes both groups, like
 * sales, holds these words twice.
 */
const staff = 'seller who people';
const buyers = 'customer who people';

/**
 * The day depends on the timezone of the organization: a moment at 23:30 UTC belongs to the next
 * day where clocks are two hours ahead.
 */
const dayOf = ({ organization }: ReportScope, moment: string) => dayIn(organization.timezone, moment);

/**
 * Gives what any line about a sale can be found by. Callers spread it first and their own fields
 * after it, so that they can replace the title, the day or the reference.
 */
function factsOf(data: Data, scope: ReportScope, { sale_ref: of, sold_at: at, store, ...sale }: SaleRow) {
  const people = peopleIn(data, scope);
  // A sale without a customer looks up 0. As long as the map has no such key, the customer stays
  // undefined, which keeps the sale out of counts of customers.
  const [customer, seller] = [people.customer.get(sale.customer ?? 0), people.seller.get(sale.sold_by)];
  // Parts that are missing or not to be seen drop out together with their comma: "S-12, Ann, sold
  // by Ben" becomes "S-12, Ann" for somebody who may not see employee metrics.
  const title = [of, customer, scope.sees.employee_metrics && `sold by ${seller}`].filter(Boolean).join(', ');
  return { of, title, customer, seller, store, day: dayOf(scope, at), at };
}

function goodsOf(data: Data, { variant: id, product_title }: Pick<SaleItemRow, 'variant' | 'product_title'>) {
  const variant = data.variants.get(id);
  const product = data.products.get(variant?.product);
  // When the variant or its product can't be found, the title kept on the sold item stands in.
  // Such a line can still be found by its product, but not by category, size or colour.
  return variant && product ? kindOf(product, variant) : { product: product_title };
}

/** Expenses, each by its category, its title and whom it was paid to. What belongs to no store counts for each. */
const spent = (data: Data, scope: ReportScope): Row[] =>
  expensesIn({ data, ...scope }, scope.store).map(({ id: of, title, status, expense_date: day, amount, ...row }) => {
    const category = data.expenseCategories.get(row.category)?.name;
    // A list, so that an expense is found by any of the three. An expense without a vendor leaves
    // undefined there, which the type of a line allows.
    const purpose = [category, title, data.expenseVendors.get(row.vendor)?.name];
    const named = { of, title: `${title} (${dayjs(day).format('D MMM')})`, purpose, category };
    // The list of stores lets a shared expense belong to each of them while it stays a single
    // line, so a sum over all lines adds it once.
    return { ...named, status, store: row.store ?? scope.stores, day, money: amount };
  });

/** Each size and colour on the shelves as it is right now. */
export function stocked(data: Data, scope: ReportScope): Row[] {
  // Looked up once, ahead of the loop, because it covers all the stores of the scope.
  const { expired, expiring } = agedStock(data, scope);
  return stockedVariants(data, scope.stores).map(({ store, product, variant }) => {
    const stock = inventoryOf(data, store, variant.id);
    const units = stock.available_qty;
    // Variants are compared by identity, so agedStock has to hand out the same record objects as
    // stockedVariants. Copies would make every "expired" and "close to the expiry date" disappear
    // without an error.
    const isIn = (some: StockedVariant[]) => some.some((one) => one.store === store && one.variant === variant);
    // The store is part of the reference, so one variant in two stores counts as two. Price, cost
    // and profit are for one unit, such as 20, 12.5 and 7.5, while money is the worth of all that
    // is in stock, taken from its movements. A variant can be sold out and low on stock at once.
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
      // The day is that on which the customer's record was created, which is what "new customers"
      // goes by. The id serves as reference, so the phone numbers below can find the record again.
      return { of, customer: peopleIn(data, scope).customer.get(of), store, day: dayOf(scope, created_at) };
    });

/**
 * Prices of 20, 15 and 18 give 15. A line without the column would count as 0 and win, so the
 * column has to be filled on each line, as stocked does. No lines at all give Infinity, so an
 * empty list has to be caught before the figure is worded.
 */
const lowest = (column: Column) => (rows: readonly Row[]) => Math.min(...rows.map((row) => row[column] ?? 0));

type Rest = Omit<Topic, 'name' | 'needs' | 'facets'>;
const topic = (name: string, needs: InsightCapability, facets: string, own: Rest) => ({ name, needs, facets, ...own });

/** What deserves a look, as the insights say it. */
const told = (codes: RegExp, asks: string): Rest => ({
  days: 'now',
  // The pattern must not carry the g flag: test would then go on from its last match and pass over
  // codes. Titles are escaped before they become bold, so that an asterisk in one can't end the
  // bold part early.
  rows: (data, scope) =>
    signalsOf(data, scope)
      .filter(({ code }) => codes.test(code))
      .map((one) => ({ of: one.code, text: `${bold(plain(one.title))}: ${plain(one.detail)}` })),
  measures: [number('{}… to look at', 'thing', { asks })],
});

/** The first topic that takes every word of a question is meant. */
export const topics: Topic[] = [
  topic('attention', 'operations', '', told(/./, 'attention')),
  topic('approvals', 'sales', '', told(/_pending$/, 'pending')),
  topic('low stock', 'operations', goods, {
    example: 'What should I restock?',
    days: 'ahead',
    // The quantity to order is worked out by wantedGoods; here it is only put into words, together
    // with the numbers that explain it.
    rows: (data, scope) =>
      wantedGoods(data, scope).map(({ store, variant, title, left, sold, coming, drafted, least, quantity }) => {
        // Each part brings its own comma, so those that don't apply can drop out. With 8 to order,
        // 2 left, 10 sold and 4 coming, the line reads "8 (2 left, 10 sold in 30 days, 4 on the
        // way)". The minimum is told where its double exceeds what was sold, for instance 12
        // against 10.
        const besides = [
          coming && `, ${coming} on the way`,
          drafted && `, ${drafted} in an order that is yet to be sent`,
          least > sold && `, twice the minimum is ${least}`,
        ];
        const text = `${plain(title)}: ${bold(quantity)} (${left} left, ${sold} sold in 30 days${besides.filter(Boolean).join('')})`;
        // The store belongs to the reference here, too, so a variant that runs low in two stores
        // counts twice.
        return { ...goodsOf(data, { variant, product_title: title }), of: `${store} ${variant}`, text };
      }),
    measures: [
      number('You have {} low on stock…. To order for a month, or up to twice the minimum', 'variant', {
        ...{ asks: 'restock low? deadline? by?', label: 'Low on stock', metric: 'low_stock_count' },
      }),
    ],
  }),
  topic('debts', 'revenue', `${buyers} ${staff} of`, {
    example: 'Who owes me money?',
    // The money is what is still due on a sale and not its total, so the sum is what customers
    // owe.
    rows: (data, scope) => debtsIn(data, scope).map(({ sale, due }) => ({ ...factsOf(data, scope, sale), money: due })),
    measures: [
      amount('Customers owe you {}', {
        asks: '* owe sale? / pay @customer !much !@days / settled people? sale? !which !what !those !much !@days / bill @customer',
        ...{ label: 'Owed', metric: 'amount_due' },
      }),
      number('There are {}… that are not paid in full', 'sale', {
        ...{ asks: '#sale owe', label: 'Sales that are not paid in full' },
      }),
      number('You have {} known by name with debts', 'customer', {
        ...{ asks: '#customer|#people owe', of: (rows) => unique(rows, 'customer') },
      }),
    ],
  }),
  topic('orders', 'supplier_metrics', `${goods} supplier of`, {
    example: 'Are there supplier issues I should review?',
    rows(data, scope) {
      // Found by identity with includes below, so lateOrders has to return the same order objects
      // as ordersOf.
      const late = lateOrders(data, scope);
      // One line for each of the goods in an order, all with the order's reference. For 10 pieces
      // at 2.50 with 4 received, money is 25, units is 6 and missing is 15. The states add up: a
      // dispatched order that is overdue is "dispatched", "late" and "open" at the same time, and
      // measures pick it by their state.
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
    measures: [
      amount('Your orders… come to {}', {
        ...{ asks: '* order supplier? purchase? worth? how? cost? ours? / what @of', needs: 'cost', label: 'Worth' },
      }),
      number('You sent {}', 'order', { asks: '#order supplier? order?', label: 'Orders' }),
      pieces('You ordered {}', { asks: 'many|#product order @product', in: 'ordered', label: 'Units' }),
      amount('Your dispatched orders… come to {}', {
        asks: 'coming order? supplier? worth? by?',
        ...{ needs: 'cost', state: 'dispatched', kind: 'coming' },
      }),
      amount('Your open orders… come to {}', {
        ...{ asks: 'order open|pending supplier? worth?', needs: 'cost', state: 'open', kind: 'open' },
      }),
      number('You have {}…', 'open order', { asks: '#order open|pending|missing supplier?', state: 'open' }),
      number('You have {}…', 'late order', { asks: 'order|supplier late', state: 'late' }),
      amount('What you still wait for… comes to {}', {
        ...{ asks: 'missing much|is|worth order? supplier? !money', in: 'missing', needs: 'cost', state: 'open' },
        ...{ kind: 'missing', label: 'Worth' },
      }),
      pieces('You still wait for {}', {
        asks: 'missing order? supplier? by? !money / arrived order|supplier|product|@supplier|@product order? supplier? !which|what|by / many missing|coming|arrived @product',
        ...{ state: 'open', kind: 'missing', label: 'Units' },
      }),
    ],
  }),
  topic('returns', 'sales', `${goods} ${buyers} of`, {
    days: 'growing',
    rows: (data, scope) =>
      data.returns
        .filter(({ store, status }) => scope.stores.includes(store) && status !== 'rejected')
        .flatMap(({ id, sale: of, items, status, refund, created_at: at }) => {
          // A return names its sale and the lines of it that came back; the customer, the seller
          // and the goods are taken from that sale.
          const sale = data.sales.get(of);
          return items.flatMap(({ line, quantity: units }, index) => {
            const item = sale?.items.find((one) => one.id === line);
            // An empty list makes flatMap leave the item out when the sale or its line can't be
            // found.
            if (!sale || !item) return [];
            // The refund is one amount for the whole return, so its first item carries it and the
            // others 0: 30 for two items gives 30 and 0, not 60. While the return is pending, no
            // money counts as paid back.
            const money = index || status === 'pending' ? 0 : refund.amount;
            const own = { of: id, title: item.title, day: dayOf(scope, at), at, status, units, money };
            // The return's own fields come last and replace those of the sale. Returns are
            // therefore counted by their own id and fall on the day they were made, not on the day
            // of the sale.
            return { ...factsOf(data, scope, sale), ...goodsOf(data, item), ...own };
          });
        }),
    measures: [
      pieces('Customers brought back {}', { asks: '* return many? !much / #product return' }),
      amount('You paid customers back {}', { asks: 'much|money return', needs: 'revenue', kind: 'money' }),
      number('Customers brought back goods for {}', 'return', { asks: '#return', kind: 'number' }),
      number('{}… for approval', 'return', {
        ...{ asks: 'return pending', status: 'pending', label: 'Waiting for approval' },
      }),
    ],
  }),
  topic('phone numbers', 'customer_metrics', buyers, {
    days: 'now',
    rows: (data, scope) =>
      known(data, scope).map((row) => {
        // The reference is the customer's id, put there by known. Its type allows lists and null
        // as well, hence the conversion.
        const phone = data.customers.get(Number(row.of))?.phone;
        // A customer without a phone keeps a line that says so, instead of vanishing from the
        // list.
        return { ...row, text: `${plain(`${row.customer}`)}: ${phone ? bold(plain(phone)) : 'no phone number'}` };
      }),
    measures: [number('These are {}', 'phone number', { asks: 'phone @customer' })],
  }),
  topic('bills', 'expenses', 'purpose', {
    days: 'ahead',
    rows: (data, scope) =>
      billsOf({ data, ...scope }, scope.store).map(
        ({ id: of, title, category_name, next_due_date: day, amount, ...row }) => {
          // Converted once, for both the sum and the wording.
          const money = Number(amount);
          const text = `${plain(title)}: ${bold(moneyIn(scope.organization.currency)(money))}, due on ${dayjs(day).format('dddd, D MMM')}`;
          // The same three names as for expenses, so a bill is found by the words that find what
          // was spent on it.
          const purpose = [category_name, title, data.expenseVendors.get(row.vendor)?.name];
          // The day is the next due date, so asking about certain days tells what falls due on
          // them. A bill without a store belongs to each store of the scope.
          return { of, purpose, day, money, text, store: row.store ?? scope.stores };
        },
      ),
    measures: [
      amount('You have to pay {}', { asks: 'bill when? by?' }),
      number('You have to pay {}', 'bill', { asks: '#bill', kind: 'number' }),
    ],
  }),
  topic('new customers', 'customer_metrics', buyers, {
    days: 'today',
    rows: known,
    measures: [
      number('You got {}', 'new customer', { asks: 'new many? #customer|#people|customer|people|who get? by?' }),
    ],
    parts: 'customer',
  }),
  topic('customers', 'customer_metrics', buyers, {
    days: 'now',
    rows: known,
    measures: [number('You have {}', 'customer', { asks: '#customer have' })],
    parts: 'customer',
  }),
  topic('expenses', 'expenses', 'purpose category of', {
    example: 'What did I spend this month?',
    days: 'growing',
    rows: spent,
    measures: [
      amount('You spent {}', {
        asks: '* spend !who !pay / * spend pay @purpose|@days !who / cost @days !@product / cost ours? @purpose / order purchase @purpose',
        label: 'Spent',
        metric: 'total',
        state: 'approved',
      }),
      number('You had {}', 'expense', { asks: '#spend', label: 'Expenses', metric: 'count', state: 'approved' }),
      amount('Expenses of {}… are waiting for approval', { asks: 'spend pending', kind: 'pending', state: 'pending' }),
    ],
    parts: 'purpose',
  }),
  topic('payments', 'revenue', `method ${buyers} ${staff} of`, {
    example: 'How much cash came in today?',
    days: 'growing',
    // The money that moved for sales, less what went back the same way. An exchange moves none.
    rows: (data, scope) =>
      soldIn(data, scope).flatMap(({ sale, totals: { status } }) =>
        data.payments.where('sale', sale.id).flatMap(({ method, type, amount }) => {
          // What isn't of the type "sale" counts as negative: 50 paid and 20 given back leave 30.
          // The status is that of the sale, which lets the count below keep to completed ones.
          const row = { ...factsOf(data, scope, sale), method, status, money: type === 'sale' ? amount : -amount };
          // The line is dropped rather than set to 0, so that a sale settled by exchange alone
          // isn't counted among those that customers paid for.
          return method === 'exchange' ? [] : row;
        }),
      ),
    measures: [
      amount('Customers paid {}… for what they bought', {
        asks: '* collect / * enter !what / * enter money|@method / * sale? pay by / who buy @method / much pay / who pay @days / pay @customer @days / pay? most|compare @method / @method sale|sell pay?',
      }),
      number('Customers paid for {}', 'completed sale', {
        asks: 'many|#sale pay|enter @method',
        status: 'completed',
        label: 'Completed sales',
      }),
    ],
    parts: 'method',
  }),
  topic('stock', 'operations', goods, {
    days: 'now',
    rows: stocked,
    measures: [
      pieces('You have {}… left', {
        asks: 'have|left|many|each|#product @product left? by? most|least|compare? goods? !money / have|left most|least by? goods? !money',
      }),
      amount('Your stock… has cost you {}', {
        asks: 'worth left? cost? ours? by? / money have|left @product',
        needs: 'inventory_value',
        kind: 'worth',
      }),
      ...Object.entries({
        ...{ low: 'low on stock', out: 'sold out', expired: 'expired', expiring: 'close to the expiry date' },
      }).map(([asks, state]) =>
        number(`You have {} ${state}…`, 'variant', { asks: `${asks} by? left? #product? !money`, state, kind: state }),
      ),
      amount('The lowest cost price… is {}', {
        asks: 'ours cost? @product apiece?',
        of: lowest('cost'),
        needs: 'cost',
        kind: 'cost',
      }),
      amount('The lowest profit on one unit… is {}', {
        ...{ asks: 'profit|earn apiece get? @product', of: lowest('profit'), needs: 'profit', kind: 'gain' },
      }),
      amount('The lowest price… is {}', {
        ...{ of: lowest('price'), kind: 'price' },
        asks: 'price|charge|cost|is @product apiece? / much @product apiece? !@days / price most|least by? goods?',
      }),
    ],
  }),
  topic('profit', 'profit', '', {
    example: 'Did I make a profit last month?',
    days: 'growing',
    // These lines have no day, so they can't be narrowed to a period afterwards. The days have to
    // be in the scope when financeOf is called.
    rows(data, scope) {
      const [gross, net] = [Number(financeOf(data, scope).gross_profit), Number(financeOf(data, scope).net_profit)];
      // The second line is the difference, so that the two add up to the net profit: 500 gross and
      // 320 net give 500 and -180.
      return [
        { of: 'Gross profit', money: gross },
        { of: 'Running the business', money: cents(net - gross) },
      ];
    },
    measures: [
      amount('You made a profit of {}', {
        ...{ asks: 'profit earn? compare? change? less? left?', label: 'Net profit', metric: 'net_profit' },
      }),
    ],
    parts: 'of',
  }),
  topic('sales', 'sales', `${goods} ${buyers} ${staff} of`, {
    example: 'How much did I sell last week?',
    days: 'growing',
    // What customers keep or still get of each line of their sales.
    rows: (data, scope) =>
      soldIn(data, scope).flatMap(({ sale, totals: { status } }) => {
        // A list of all the ways in which the sale was paid, so one paid partly in cash and partly
        // by card is found by either.
        const method = data.payments.where('sale', sale.id).map((payment) => payment.method);
        return sale.items.map((item) => {
          const units = unitsOf(data, item);
          // A free sale brings in nothing, but its cost still counts in the next step: goods that
          // cost 12 give a profit of -12.
          const money = sale.free ? 0 : netPrice(item, units);
          const profit = cents(money - costOf(data, item));
          // With 5 sold, 1 returned and 1 released, 3 are kept.
          const kept = units.sold - units.returned - units.released;
          // The status is one string for the whole sale, as number needs it for its comparison.
          // All lines of a sale share its reference, so it counts once however many goods it has.
          return { ...factsOf(data, scope, sale), ...goodsOf(data, item), method, status, money, profit, units: kept };
        });
      }),
    measures: [
      amount('You sold {}', {
        asks: '* sell|sale|how|earn / * buy|spend @customer / who? buy @of / what buy customer|people most? least? !with / * buy|spend by|who customer? / average buy|spend customer|people / average day sell|sale|how|earn|charge / when latest @customer / charge @days',
        ...{ needs: 'revenue', label: 'Net revenue', metric: 'net_revenue' },
      }),
      number('You completed {}', 'sale', {
        asks: '* #sale sell|sale|how|earn? / #sale buy @customer',
        ...{ status: 'completed', label: 'Completed sales', metric: 'sales_count' },
      }),
      pieces('You sold {}', { asks: '* many sell|buy @product / * #product sell / * goods sell|buy', label: 'Units' }),
      number('You made {}', 'sale', {
        ...{ asks: '* busy by', kind: 'busy' },
        // A sale whose lines all came to 0 units, for example because everything was returned,
        // doesn't count here, though it does in the measures that go by status alone.
        of: (rows) => unique(rows, 'of', ({ units }) => units),
      }),
      ...[
        number('You had {} known by name for sales…', 'customer', {
          ...{ asks: '#customer|#people buy / #customer sell|how|earn', of: (rows) => unique(rows, 'customer') },
        }),
        number('', 'sale', { of: (rows) => unique(rows, 'of', (row) => !row.customer), label: 'Sales without a name' }),
        number('', 'sale', { label: 'Sales altogether' }),
      ].map((measure) => ({ ...measure, kind: 'customers' })),
      number('There are {}', 'pending sale', {
        asks: 'sale|#sale pending have?',
        status: 'active',
        state: 'active',
        label: 'Pending',
        kind: 'pending',
      }),
      amount('You made a gross profit of {}', {
        asks: '* profit earn? gross? goods?',
        in: 'profit',
        needs: 'profit',
        kind: 'profit',
      }),
    ],
    parts: 'product',
  }),
];
