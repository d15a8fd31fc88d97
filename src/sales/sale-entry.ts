import { isSame, sumOf } from '@/core/formats/lists';
import type { Sale, SaleItem, SaleRecord } from '@/records/sale';
import { itemName } from './item-name';
import { refundable, returnableQty } from './returns/return-rules';

/** Units by the id of the sale's line. */
type Goods = Record<number, number>;

/** What somebody records of a sale: money and goods that go to the customer's side or come back. */
export interface SaleEntry {
  isReturn: boolean;
  goods: Goods;
  /** Left out where it doesn't tell one from another. */
  amount?: number;
  note?: string;
}

/** What is still to pay, as the sale's page has it. */
export const dueOf = ({ payment_status, amount_due }: Sale) =>
  payment_status === 'paid' || payment_status === 'free' ? 0 : amount_due;

const goodsIn = (record: SaleRecord): Goods =>
  record.record_type === 'payment'
    ? {}
    : Object.fromEntries(record.items.map(({ sale_item, quantity }) => [sale_item.id, quantity]));

const isPending = (record: SaleRecord) => record.record_type === 'return' && record.status === 'pending';

/** Whether a record of the sale is what was entered. */
function isLike(record: SaleRecord, { isReturn, goods, amount, note = '' }: SaleEntry): boolean {
  const payment = record.record_type === 'payment' ? record : record.payment;
  const isBack = record.record_type === 'return' || payment?.type === 'sale_refund';
  const noted = record.record_type === 'delivery' ? record.items[0]?.note : record.note;
  // Nobody is paid before a manager has said yes.
  const isPaidSo = amount === undefined || isPending(record) || (payment?.amount ?? 0) === amount;
  return isBack === isReturn && isPaidSo && isSame(goodsIn(record), goods) && (noted ?? '') === note.trim();
}

export const recordsLike = ({ records }: Sale, entry: SaleEntry) =>
  records.filter((record) => isLike(record, entry)).map(({ record_type, id }) => `${record_type} ${id}`);

type Figure = [value: string | number, words: string];

/** The figures on which an entry rests, with the words for them. */
function figuresOf(sale: Sale, { isReturn, goods, amount }: SaleEntry, formatAmount: (amount: number) => string) {
  const waiting = sale.records.filter(isPending).map(goodsIn);
  const returnable = (item: SaleItem) => returnableQty(item) - sumOf(waiting, (units) => units[item.id] ?? 0);
  const money: Figure = isReturn
    ? [formatAmount(refundable(sale)), 'can be refunded']
    : [formatAmount(dueOf(sale)), 'is left to pay'];
  const lines = sale.items
    .filter(({ id }) => id in goods)
    .map((item): Figure => {
      const name = itemName(item);
      return isReturn
        ? [returnable(item), `of ${name} can come back`]
        : [item.reserved_qty, `of ${name} can be handed over`];
    });
  return isReturn || amount ? [money, ...lines] : lines;
}

/** What others have changed of all that an entry rests on, in words for the user. */
export function changeUnder(entry: SaleEntry, seen: Sale, now: Sale, formatAmount: (amount: number) => string) {
  const before = figuresOf(seen, entry, formatAmount);
  const changes = figuresOf(now, entry, formatAmount).flatMap(([value, words], index) => {
    const was = before[index]?.[0];
    return value === was ? [] : [`${value} ${words}, no longer ${was}`];
  });
  return changes.length > 0 && `By now ${changes.join(', and ')}.`;
}
