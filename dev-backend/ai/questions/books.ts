import type { Backend } from '../../backend';
import { dayIn, dayMs } from '../../core/days';
import { groupBy } from '../../core/lists';
import { cents, sum } from '../../core/money';
import { categoryLabel } from '../../stores/categories';

const business = 11;
const stores: Record<number, string> = { 101: 'Main', 102: 'Annex' };
const timezone = 'Africa/Lagos';

/** Days such as "2026-12-16", both included. */
interface Span {
  from?: string;
  to?: string;
}

/** Texts match any part of a name, except for those of a store, a size and a method of payment. */
interface Choice extends Span {
  /** The owner's own, unless another is named. */
  store?: 'Main' | 'Annex' | 'both';
  customer?: string;
  seller?: string;
  product?: string;
  size?: string;
  category?: string;
  /** How the sale was paid. */
  method?: string;
}

interface Sale {
  ref: string;
  store: string;
  day: string;
  customer: string;
  seller: string;
  /** What came in for it; what went back is below zero. */
  payments: { method: string; amount: number }[];
  due: number;
  /** Paid and handed over, with nothing returned. */
  isDone: boolean;
  lines: Line[];
}

interface Line {
  product: string;
  size: string;
  category: string;
  /** What the customer keeps or still gets, at what price, and what the shop had paid for it. */
  units: number;
  money: number;
  cost: number;
}

const has = (name: string, part = '') => name.toLowerCase().includes(part.toLowerCase());
const is = (name: string, asked?: string) => asked === undefined || name === asked;
const isIn = (store: string, asked: Choice['store'] = 'Main') => asked === 'both' || store === asked;
const isWithin = (day: string, { from = '', to = '9999' }: Span) => day >= from && day <= to;
const nameOf = (row?: { first_name: string; last_name: string }) =>
  row ? `${row.first_name} ${row.last_name}`.trim() : '';

const sizeNames: Record<string, string> = { sm: 'S', md: 'M', lg: 'L', xlg: 'XL' };

/** The figures of the demo business, counted from its books without the help of any report. */
export function readBooks({ data, clock }: Pick<Backend, 'data' | 'clock'>) {
  const today = dayIn(timezone, clock());

  function kindOf(id: number) {
    const variant = data.variants.get(id);
    const product = data.products.get(variant?.product);
    const size = variant?.size === 'custom' ? variant.custom.size : variant?.size;
    const isKept = !!variant && !!product && !variant.archived_at && !product.archived_at;
    return {
      product: product?.title ?? '',
      category: categoryLabel(product?.category ?? ''),
      size: sizeNames[size ?? ''] ?? size ?? '',
      price: variant?.price.final ?? 0,
      cost: variant?.price.cost ?? 0,
      isKept,
    };
  }

  const sales = data.sales
    .filter(({ store }) => store in stores)
    .map((row): Sale => {
      let [waiting, sold] = [0, 0];
      const lines = row.items.map((item) => {
        const moves = data.movements.where('sale_item', item.id);
        const leaving = (move: (typeof moves)[number]) =>
          move.reserved + move.backordered - move.on_hand - move.damaged;
        const units = sum(moves, leaving);
        waiting += sum(moves, ({ reserved, backordered }) => reserved + backordered);
        sold += item.quantity;
        return {
          ...kindOf(item.variant),
          units,
          money: row.free ? 0 : cents((item.total_price * units) / item.quantity),
          cost: sum(moves, (move) => leaving(move) * (data.batches.get(move.batch)?.cost_price ?? 0)),
        };
      });
      const payments = data.payments
        .where('sale', row.id)
        .map(({ type, method, amount }) => ({ method, amount: type === 'sale' ? amount : -amount }));
      const due = Math.max(0, cents(sum(lines, ({ money }) => money) - sum(payments, ({ amount }) => amount)));
      return {
        ref: row.sale_ref,
        store: stores[row.store] ?? '',
        day: dayIn(timezone, row.sold_at),
        customer: nameOf(data.customers.get(row.customer)),
        seller: nameOf(data.users.get(row.sold_by)),
        payments,
        due,
        isDone: !row.reversed && waiting === 0 && due === 0 && sum(lines, ({ units }) => units) === sold,
        lines,
      };
    });

  const salesOf = (asked: Choice) =>
    sales.filter(
      (sale) =>
        isIn(sale.store, asked.store) &&
        isWithin(sale.day, asked) &&
        has(sale.customer, asked.customer) &&
        has(sale.seller, asked.seller) &&
        (!asked.method || sale.payments.some(({ method }) => method === asked.method)),
    );

  const isAsked = (goods: Pick<Line, 'product' | 'size' | 'category'>, { product, size, category }: Choice) =>
    has(goods.product, product) && is(goods.size, size) && has(goods.category, category);

  /** The lines that are asked for, each with its sale. */
  const linesOf = (asked: Choice) =>
    salesOf(asked).flatMap((sale) => sale.lines.filter((line) => isAsked(line, asked)).map((line) => ({ sale, line })));

  /** After returns. Money counts as soon as a sale is made, the sale itself once it is done. */
  function count(lines: ReturnType<typeof linesOf>) {
    const money = sum(lines, ({ line }) => line.money);
    return {
      money,
      units: sum(lines, ({ line }) => line.units),
      sales: new Set(lines.flatMap(({ sale }) => (sale.isDone ? sale.ref : []))).size,
      profit: cents(money - sum(lines, ({ line }) => line.cost)),
    };
  }

  const sold = (asked: Choice = {}) => count(linesOf(asked));

  /** Whoever or whatever comes first by one of these figures; sales to unknown customers have no name to rank. */
  function ranked(
    by: 'customer' | 'seller' | 'day' | 'ref' | 'product' | 'category',
    figure: keyof ReturnType<typeof count>,
    asked: Choice = {},
  ) {
    const named = groupBy(linesOf(asked), ({ sale, line }) =>
      by === 'product' || by === 'category' ? line[by] : sale[by],
    );
    return named
      .filter(([name]) => name)
      .map(([name, lines]) => ({ name, value: count(lines)[figure] }))
      .sort((a, b) => b.value - a.value);
  }

  /** Money that came in, by whichever way is asked for. */
  const taken = (asked: Choice = {}) =>
    sum(
      salesOf(asked).flatMap(({ payments }) => payments.filter(({ method }) => is(method, asked.method))),
      ({ amount }) => amount,
    );

  /** Sales that are not paid in full, the largest debt first. */
  const debts = (asked: Choice = {}) =>
    salesOf(asked)
      .filter(({ due }) => due > 0)
      .sort((a, b) => b.due - a.due);

  /** Neither done nor taken back: goods or money are still to come. */
  const pending = (asked: Choice = {}) =>
    salesOf(asked).filter(({ isDone, lines }) => !isDone && lines.some(({ units }) => units > 0));

  const shelves = data.shelves
    .filter(({ store }) => store in stores)
    .map(({ store, variant, low_stock_threshold }) => {
      const moves = data.movements.where('variant', variant).filter((move) => move.store === store);
      const ends = data.batches
        .where('variant', variant)
        .filter((batch) => batch.store === store && sum(data.movements.where('batch', batch.id), onHand) > 0)
        .flatMap(({ expiry_date, mfg_date }) => (expiry_date ? [{ expiry_date, mfg_date }] : []));
      return {
        ...kindOf(variant),
        store: stores[store] ?? '',
        /** Free to sell: nobody has reserved them. */
        units: sum(moves, ({ on_hand, reserved }) => on_hand - reserved),
        worth: sum(moves, ({ batch, on_hand }) => on_hand * (data.batches.get(batch)?.cost_price ?? 0)),
        reserved: sum(moves, ({ reserved }) => reserved),
        least: low_stock_threshold,
        ends,
      };
    })
    .filter(({ isKept }) => isKept);

  /** Every size and colour on the shelves by itself. */
  const stock = (asked: Choice = {}) =>
    shelves.filter((shelf) => isIn(shelf.store, asked.store) && isAsked(shelf, asked));

  const left = (asked: Choice = {}) => sum(stock(asked), ({ units }) => units);
  const low = (asked: Choice = {}) => stock(asked).filter(({ units, least }) => units <= least);

  /** Past their date, or in the last fifth of their life. */
  function ending(asked: Choice = {}) {
    const days = (first: string, last: string) => (Date.parse(last) - Date.parse(first)) / dayMs;
    const isOver = ({ expiry_date }: { expiry_date: string }) => expiry_date <= today;
    const isNear = (batch: { expiry_date: string; mfg_date: string | null }) =>
      !isOver(batch) &&
      days(today, batch.expiry_date) <= Math.ceil(days(batch.mfg_date ?? batch.expiry_date, batch.expiry_date) / 5);
    return {
      expired: stock(asked).filter(({ ends }) => ends.some(isOver)),
      soon: stock(asked).filter(({ ends }) => ends.some(isNear)),
    };
  }

  /** Products that lie on the shelves, and of which nothing was sold in the time. */
  const unsold = (asked: Choice) =>
    [...new Set(stock(asked).map(({ product }) => product))].filter(
      (product) => left({ ...asked, product }) > 0 && sold({ ...asked, product }).units === 0,
    );

  type Spending = Span & Pick<Choice, 'store' | 'category'> & { title?: string; status?: string };

  /** Approved expenses, unless others are asked for; what belongs to no store counts for each. */
  function expenses({ store, category, title, status = 'approved', ...span }: Spending = {}) {
    return data.expenses
      .where('organization', business)
      .filter(
        (row) =>
          row.status === status &&
          (row.store === null || isIn(stores[row.store] ?? '', store)) &&
          has(data.expenseCategories.get(row.category)?.name ?? '', category) &&
          has(row.title, title) &&
          isWithin(row.expense_date, span),
      )
      .sort((a, b) => b.amount - a.amount);
  }

  const spent = (asked: Spending = {}) => sum(expenses(asked), ({ amount }) => amount);

  /** What is left of the sales after the cost of the goods and the expenses. */
  const netProfit = (asked: Span & Pick<Choice, 'store'>) =>
    cents(sold(asked).profit - spent(asked) + spent({ ...asked, category: 'Stock purchases' }));

  /** What was ordered from suppliers and not called off. */
  const orders = ({ store, ...span }: Span & Pick<Choice, 'store'> = {}) =>
    data.purchaseOrders
      .where('buyer', business)
      .filter(({ status }) => status !== 'cancelled' && status !== 'draft')
      .map((order) => ({
        reference: order.reference,
        status: order.status,
        supplier: data.organizations.get(order.supplier)?.name ?? '',
        store: stores[order.store] ?? '',
        day: dayIn(timezone, order.submitted_at ?? order.created_at),
        lines: data.purchaseOrderLines.where('order', order.id).map(({ id, title, quantity, unit_price }) => ({
          title,
          quantity,
          worth: quantity * Number(unit_price),
          price: Number(unit_price),
          missing: quantity - sum(data.purchaseReceipts.where('line', id), (receipt) => receipt.quantity),
        })),
      }))
      .filter((order) => isIn(order.store, store) && isWithin(order.day, span));

  const newCustomers = ({ store, ...span }: Span & Pick<Choice, 'store'>) =>
    data.customers
      .filter((row) => isIn(stores[row.store] ?? '', store) && isWithin(dayIn(timezone, row.created_at), span))
      .map(nameOf);

  return {
    sold,
    ranked,
    taken,
    debts,
    pending,
    stock,
    left,
    low,
    ending,
    unsold,
    expenses,
    spent,
    netProfit,
    orders,
    newCustomers,
  };
}

const onHand = ({ on_hand }: { on_hand: number }) => on_hand;

export type Books = ReturnType<typeof readBooks>;
