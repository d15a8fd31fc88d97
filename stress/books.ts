import type { Backend } from '../dev-backend/backend';
import { sum } from '../dev-backend/core/money';
import { stockOf } from '../dev-backend/inventory/stock';
import { importedVariant } from '../dev-backend/purchases/records';
import type { SaleRow } from '../dev-backend/sales/rows';
import { saleTotals, unitsOf } from '../dev-backend/sales/totals';

export interface DealLine {
  variant: number;
  quantity: number;
  /** No other deal has the same, but for one that repeats a deal on purpose. */
  price: number;
}

interface Attempt {
  tries: number;
}

/** What a customer wants, and what the seller believes became of it. */
export interface Deal extends Attempt {
  lines: DealLine[];
  /** A first name that no other customer has. */
  buyer?: string;
  paid?: number;
  /** Nothing is taken along today. */
  isForLater: boolean;
  /** Units that the buyer took along. */
  handed?: number;
  outcome: 'open' | 'sold' | 'not sold';
}

/** Units by the id of the sale's line. */
export type Units = Record<number, number>;

/** What is recorded of a sale after it was made: a payment, a delivery, a return, an exchange. */
export interface Act extends Attempt {
  sale: number;
  /** No other act has the same, but for one that repeats an act on purpose. */
  note: string;
  content: { paid: number; handed: Units; returned: Units; refunded: number; given: DealLine[] };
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
  const received = new Map<number, number>();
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

  function mistakesInStock(variant: number): string[] {
    const gone = data.sales
      .filter(({ key }) => key !== null)
      .flatMap(({ items }) => items)
      .filter((item) => item.variant === variant)
      .map((item) => unitsOf(data, item))
      .reduce((units, { delivered, returned, reserved }) => units + delivered - returned + reserved, 0);
    const expected = (atStart.get(variant) ?? 0) - gone + (received.get(variant) ?? 0);
    return expected === free(variant) ? [] : [`Of ${variant} ${free(variant)} are free, and not ${expected}.`];
  }

  /** What a supplier has sent to the store. */
  const orders = data.purchaseOrders
    .filter((order) => order.store === store && ['dispatched', 'delivered'].includes(order.status))
    .map(({ id }) => id);
  const receiptsOf = (line: number) => data.purchaseReceipts.where('line', line);
  const unitsReceived = (receipts: readonly { quantity: number }[]) =>
    receipts.reduce((units, { quantity }) => units + quantity, 0);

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
    receivedBy(person: string, line: number) {
      const user = data.users.find(({ email }) => email === `${person}@acme.example`)?.id;
      return unitsReceived(receiptsOf(line).filter(({ batch }) => data.batches.get(batch)?.received_by === user));
    },
    receive: (variant: number, units: number) => received.set(variant, (received.get(variant) ?? 0) + units),
    /** Whether the backend has a sale for this deal that nobody was told of. */
    isBooked: (deal: Deal) => salesLike(deal).length > soldLike(deal).length,
    isRecorded: (act: Act) => recordsLike(act).length > actsLike(act).length,
    salesOf: () => deals.filter(({ outcome }) => outcome === 'sold').flatMap(salesLike),
    statusOf: (sale: number) => saleTotals(data, data.sales.get(sale) as SaleRow).status,
    findMistakes: () => [
      ...backend.findMistakes(),
      ...deals.filter(({ outcome }) => outcome === 'open').map((deal) => `The deal at ${priceOf(deal)} is still open.`),
      ...new Set([...deals.flatMap(mistakesOf), ...acts.flatMap(mistakesIn)]),
      ...variants.flatMap(mistakesInStock),
      ...[...customers].flatMap(mistakesInCustomer),
      ...orders.flatMap(mistakesInOrder),
    ],
  };
}

export type Books = ReturnType<typeof createBooks>;
