import type { Data } from '../core/data';
import { roundMoney, sum } from '../core/money';
import type { PaymentRow, SaleItemRow, SaleRow } from './rows';
import { saleTotals, unitsOf } from './totals';

const unitsIn = (rows: readonly { items: { line: number; quantity: number }[] }[], { id }: SaleItemRow): number =>
  sum(rows, ({ items }) => items.find((item) => item.line === id)?.quantity ?? 0);

/** Compares deliveries and returns with the stock movements. */
function mistakesInGoods(data: Data, sale: SaleRow): string[] {
  const deliveries = data.deliveries.where('sale', sale.id);
  const returns = data.returns.where('sale', sale.id).filter(({ status }) => status === 'completed');
  return sale.items.flatMap((item) => {
    const { delivered, returned, reserved, backordered, released } = unitsOf(data, item);
    const [handed, back] = [unitsIn(deliveries, item), unitsIn(returns, item)];
    const isImpossible = Math.min(reserved, backordered, released, delivered - returned) < 0;
    return [
      delivered === handed ? '' : `${handed} were handed over, but ${delivered} left the shelf`,
      returned === back ? '' : `${back} were returned, but ${returned} came back to stock`,
      isImpossible ? 'more units went than there were' : '',
    ].flatMap((mistake) => (mistake ? [`Sale ${sale.id}, variant ${item.variant}: ${mistake}.`] : []));
  });
}

function mistakesInMoney(data: Data, sale: SaleRow): string[] {
  const { amount_paid, amount_refunded, total_price } = saleTotals(data, sale);
  const most = sale.free ? 0 : total_price;
  const kept = roundMoney(amount_paid - amount_refunded);
  return [
    kept > most ? [`Sale ${sale.id} costs ${most}, but ${kept} were paid.`] : [],
    amount_refunded > amount_paid ? [`Sale ${sale.id} got ${amount_paid}, but ${amount_refunded} went back.`] : [],
  ].flat();
}

/** Finds rows that were booked more than once with one idempotency key. */
function bookedTwice(rows: { id: number; key: string | null }[], what: string): string[] {
  const keys = new Set<string>();
  return rows.flatMap(({ id, key }) => {
    if (key === null) return [];
    if (keys.has(key)) return [`${what} ${id} was booked again with the key ${key}.`];
    keys.add(key);
    return [];
  });
}

/** Compares the sales with stock and payments, and describes each difference. Tests expect none. */
export function findMistakes(data: Data): string[] {
  const carriedOver = (type: PaymentRow['type']) =>
    sum(data.payments.all(), (payment) =>
      payment.method === 'exchange' && payment.type === type ? payment.amount : 0,
    );
  const [given, taken] = [carriedOver('sale_refund'), carriedOver('sale')];
  return [
    ...data.sales.all().flatMap((sale) => [...mistakesInGoods(data, sale), ...mistakesInMoney(data, sale)]),
    ...data.payments.all().flatMap(({ id, sale }) => (data.sales.get(sale) ? [] : [`Payment ${id} is for no sale.`])),
    ...(given === taken ? [] : [`Exchanges took ${given} from sales, but brought ${taken} to others.`]),
    ...bookedTwice(data.sales.all(), 'Sale'),
    ...bookedTwice(
      data.payments.filter(({ type, method }) => type === 'sale' && method !== 'exchange'),
      'Payment',
    ),
    ...bookedTwice(data.deliveries.all(), 'Delivery'),
    ...bookedTwice(data.returns.all(), 'Return'),
  ];
}
