import type { Backend } from '../dev-backend/backend';
import { sum } from '../dev-backend/core/money';
import { stockOf } from '../dev-backend/inventory/stock';
import { importedVariant } from '../dev-backend/purchases/records';
import { saleRecord } from '../dev-backend/sales/records';
import type { SaleRow } from '../dev-backend/sales/rows';
import { unitsOf } from '../dev-backend/sales/totals';
import { factsOf, type Kind } from './records';

export interface DealLine {
  variant: number;
  quantity: number;
  /** No other deal has the same, but for one that repeats a deal on purpose. */
  price: number;
}

/** What a customer wants, and what the seller believes became of it. */
export interface Deal {
  lines: DealLine[];
  /** A first name that no other customer has. */
  buyer?: string;
  paid?: number;
  tries: number;
  /** Nothing is taken along today. */
  isForLater: boolean;
  /** Units that the buyer took along. */
  handed?: number;
  outcome: 'open' | 'sold' | 'not sold';
}

/** Units by the id of the sale's line. */
type Units = Record<number, number>;

/** What is recorded of a sale after it was made: a payment, a delivery, a return, an exchange. */
export interface Act {
  sale: number;
  /** No other act has the same, but for one that repeats an act on purpose. */
  note: string;
  content: { paid: number; handed: Units; returned: Units; refunded: number; given: DealLine[] };
  /** What was sent before it was corrected. */
  sent: Act['content'][];
  /** A try got no answer. */
  isUnsure?: boolean;
  outcome: 'open' | 'done' | 'not done';
}

/** Goods that come in, or that are counted. */
export interface StockAct {
  kind: 'receive' | 'count';
  variant: number;
  /** Those that came, or all that are there. */
  units: number;
  /** No other act has the same. */
  note: string;
  outcome: 'open' | 'done' | 'not done';
}

/** An expense that somebody records. */
export interface SpentAct {
  /** No other one has the same. */
  description: string;
  outcome: 'open' | 'done' | 'not done';
}

const linesOf = ({ items }: SaleRow) => items.map(({ variant, quantity, price }) => ({ variant, quantity, price }));
const unitsIn = (rows: { items: { line: number; quantity: number }[] }[]): Units =>
  Object.fromEntries(rows.flatMap(({ items }) => items.map(({ line, quantity }) => [line, quantity])));

/** What people were told, to be compared with what the backend has booked. */
export function createBooks(backend: Backend, store: number, variants: readonly number[]) {
  const { data } = backend;
  const deals: Deal[] = [];
  const acts: Act[] = [];
  const customers = new Set<string>();
  const stockActs: StockAct[] = [];
  const spent: SpentAct[] = [];
  const free = (variant: number) => stockOf(data, store, variant).free;
  const atStart = new Map(variants.map((variant) => [variant, free(variant)]));

  const priceOf = ({ lines }: Pick<Deal, 'lines'>) => lines[0]?.price;
  const salesLike = (deal: Deal) =>
    data.sales.filter(({ key, items }) => key !== null && items[0]?.price === priceOf(deal));
  const soldLike = (deal: Deal) =>
    deals.filter((other) => other.outcome === 'sold' && priceOf(other) === priceOf(deal));

  /** What came with the sale itself, told apart from later records by its key. */
  function firstRecords(sale: SaleRow) {
    const own = { lines: linesOf(sale), buyer: data.customers.get(sale.customer)?.first_name };
    const payments = data.payments.where('sale', sale.id).filter(({ key }) => key === sale.key);
    const handed = Object.values(unitsIn(data.deliveries.where('sale', sale.id).filter(({ key }) => key === sale.key)));
    return { ...own, paid: sum(payments, ({ amount }) => amount), handed: sum(handed, Number) };
  }

  /** Everything that was booked of an act, once for each key. */
  function recordsLike({ sale, note }: Act): Act['content'][] {
    const of = <Row extends { note: string }>(rows: readonly Row[]) => rows.filter((row) => row.note === note);
    const payments = of(data.payments.where('sale', sale));
    const deliveries = of(data.deliveries.where('sale', sale));
    const returns = of(data.returns.where('sale', sale));
    return [...new Set([...payments, ...deliveries, ...returns].map(({ key }) => key))].map((key) => {
      const own = <Row extends { key: string | null }>(rows: readonly Row[]) => rows.filter((row) => row.key === key);
      const paid = own(data.payments.all()).filter(({ type, method }) => type === 'sale' && method !== 'exchange');
      return {
        paid: sum(paid, ({ amount }) => amount),
        handed: unitsIn(own(deliveries)),
        returned: unitsIn(own(returns)),
        refunded: sum(own(returns), ({ refund }) => refund.amount),
        given: own(data.sales.all()).flatMap(linesOf),
      };
    });
  }

  const actsLike = (act: Act) =>
    acts.filter(({ outcome, sale, note }) => outcome === 'done' && sale === act.sale && note === act.note);

  /** Both lists have to say the same, each as often as the other. */
  function compare(told: unknown[], booked: unknown[]): string[] {
    const [all, allBooked] = [told, booked].map((list) => {
      const texts = list.map((entry) => JSON.stringify(entry));
      return texts.sort().join(' and ') || 'nothing';
    });
    return all === allBooked ? [] : [`Told as done: ${all}. Booked: ${allBooked}.`];
  }

  const mistakesOf = (deal: Deal) =>
    compare(
      soldLike(deal).map(({ lines, buyer, paid, handed }) => ({ lines, buyer, paid, handed })),
      salesLike(deal).map(firstRecords),
    );
  const mistakesIn = (act: Act) =>
    compare(
      actsLike(act).map(({ content }) => content),
      recordsLike(act),
    );

  const movesOf = ({ note }: Pick<StockAct, 'note'>) => data.movements.filter((movement) => movement.note === note);

  /** Goods come in once. A count may be made anew, and books nothing where all are there. */
  function mistakesInStockAct(act: StockAct): string[] {
    const { kind, units, outcome, note } = act;
    const moves = movesOf(act)
      .map(({ on_hand }) => on_hand)
      .join(' and ');
    const isRight = outcome === 'done' ? kind === 'count' || moves === `${units}` : moves === '';
    return isRight ? [] : [`${note}, to ${kind} ${units}, is ${outcome}; booked: ${moves || 'nothing'}.`];
  }

  /** What moved the stock, other than sales. */
  const movesBeside = (variant: number) =>
    data.movements.filter((movement) => movement.variant === variant && movement.note !== '');

  function mistakesInStock(variant: number): string[] {
    const items = data.sales.filter(({ key }) => key !== null).flatMap((sale) => sale.items);
    const sold = items.filter((item) => item.variant === variant).map((item) => unitsOf(data, item));
    const gone = sum(sold, ({ delivered, returned, reserved }) => delivered - returned + reserved);
    const moved = sum(movesBeside(variant), ({ on_hand }) => on_hand);
    const expected = (atStart.get(variant) ?? 0) - gone + moved;
    return expected === free(variant) ? [] : [`Of ${variant} ${free(variant)} are free, and not ${expected}.`];
  }

  const expensesLike = (description: string) => data.expenses.filter((expense) => expense.description === description);

  function mistakesInExpense({ description, outcome }: SpentAct): string[] {
    const { length } = expensesLike(description);
    return length === (outcome === 'done' ? 1 : 0) ? [] : [`${description} is ${outcome}, and there ${length} times.`];
  }

  /** What a supplier has sent to the store. */
  const orders = data.purchaseOrders
    .filter((order) => order.store === store && ['dispatched', 'delivered'].includes(order.status))
    .map(({ id }) => id);
  const receiptsOf = (line: number) => data.purchaseReceipts.where('line', line);
  const unitsReceived = (receipts: readonly { quantity: number }[]) => sum(receipts, ({ quantity }) => quantity);

  function mistakesInOrder(id: number): string[] {
    const order = data.purchaseOrders.get(id);
    const missing = data.purchaseOrderLines
      .where('order', id)
      .filter(({ id: line, quantity, catalogItem }) => {
        const isImported = importedVariant(data, catalogItem, store);
        return isImported && unitsReceived(receiptsOf(line)) !== quantity;
      })
      .map(({ title }) => `Not all of ${title} in ${order?.reference} could be received.`);
    return order?.status === 'completed' ? missing : [...missing, `${order?.reference} is ${order?.status}.`];
  }

  function mistakesInCustomer(name: string): string[] {
    const { length } = data.customers.filter(({ first_name }) => first_name === name);
    return length === 1 ? [] : [`${name} is there ${length} times.`];
  }

  return {
    deals,
    acts,
    /** Those whom a seller was told to have saved. */
    customers,
    orders,
    receivedOf: (line: number) => unitsReceived(receiptsOf(line)),
    receivedBy(person: string, line: number) {
      const user = data.users.find(({ email }) => email === `${person}@acme.example`)?.id;
      return unitsReceived(receiptsOf(line).filter(({ batch }) => data.batches.get(batch)?.received_by === user));
    },
    stockActs,
    spent,
    expensesLike,
    /** What waits for a decision as its card shows it, and what became of it. */
    cardOf(kind: 'expenses' | 'returns', id: number) {
      const expense = data.expenses.get(id);
      if (kind === 'expenses') return `${expense?.title} ${expense?.amount} ${expense?.status}`;
      const { items = [], status } = data.returns.get(id) ?? {};
      return `${sum(items, ({ quantity }) => quantity)} units ${status}`;
    },
    isMoved: (act: StockAct) => movesOf(act).length > 0,
    inStock: (variant: number) => stockOf(data, store, variant).on_hand,
    /** Whether the backend has a sale for this deal that nobody was told of. */
    isBooked: (deal: Deal) => salesLike(deal).length > soldLike(deal).length,
    /** What the backend has recorded of an act, and nobody was told of. */
    untold(act: Act) {
      const told = actsLike(act).map(({ content }) => JSON.stringify(content));
      return recordsLike(act).filter((record) => {
        const index = told.indexOf(JSON.stringify(record));
        if (index >= 0) told.splice(index, 1);
        return index < 0;
      });
    },
    salesOf: () => deals.filter(({ outcome }) => outcome === 'sold').flatMap(salesLike),
    factsOf: (kind: Kind, id: number) => factsOf(data, kind, id),
    /** Those that wait for a decision. */
    openExpenses: () =>
      data.expenses.filter((expense) => expense.status === 'pending' && expense.store === store).map(({ id }) => id),
    saleOf: (id: number) => saleRecord(data, data.sales.get(id) as SaleRow),
    findMistakes: () => [
      ...backend.findMistakes(),
      ...deals.filter(({ outcome }) => outcome === 'open').map((deal) => `The deal at ${priceOf(deal)} is still open.`),
      ...new Set([...deals.flatMap(mistakesOf), ...acts.flatMap(mistakesIn)]),
      ...stockActs.flatMap(mistakesInStockAct),
      ...spent.flatMap(mistakesInExpense),
      ...variants.flatMap(mistakesInStock),
      ...[...customers].flatMap(mistakesInCustomer),
      ...orders.flatMap(mistakesInOrder),
    ],
  };
}

export type Books = ReturnType<typeof createBooks>;
