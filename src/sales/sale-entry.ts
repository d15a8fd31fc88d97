import { sumOf } from '@/core/formats/lists';
import { capitalize, counted, inWords } from '@/core/formats/text';
import { MOST_SHOWN } from '@/core/requests/once/questions';
import { formatDateTime } from '@/design/value-formats';
import type { Sale, SaleRecord } from '@/records/sale';
import { itemName } from './item-name';
import { refundable, releasedText, returnableQty } from './returns/return-rules';

/** Units by the id of the sale's line; 0 of one that was entered, and moved by somebody else meanwhile. */
type Goods = Record<number, number>;

const unitsIn = (goods: Goods) => sumOf(Object.values(goods), Number);

/** "3 units, Shirt • M, Cap". */
const goodsInWords = ({ items }: Sale, goods: Goods) => {
  const names = items.filter(({ id }) => goods[id]).map((item) => itemName(item));
  return names.length > 0 && inWords([counted(unitsIn(goods), 'unit'), ...names.slice(0, MOST_SHOWN)]);
};

/** What somebody records of a sale: money and goods that go to the customer's side or come back. */
export interface SaleEntry {
  isReturn: boolean;
  /** Other goods go out for those that come back. */
  isExchange?: boolean;
  goods: Goods;
  /** Left out where it doesn't tell one from another. */
  amount?: number;
}

/** "Payment, S-000012, ₦3,000". */
export function entryInWords(
  sale: Sale,
  { isReturn, isExchange, goods, amount }: SaleEntry,
  formatAmount: FormatAmount,
) {
  const kind = isReturn ? (isExchange ? 'Exchange' : 'Return') : amount ? 'Payment' : 'Delivery';
  return inWords([kind, sale.sale_ref, amount ? formatAmount(amount) : '', goodsInWords(sale, goods)]);
}

/** What is still to pay, as the sale's page has it. */
export const dueOf = ({ payment_status, amount_due }: Sale) =>
  payment_status === 'paid' || payment_status === 'free' ? 0 : amount_due;

export const goodsIn = (record: SaleRecord): Goods =>
  record.record_type === 'payment'
    ? {}
    : Object.fromEntries(record.items.map(({ sale_item, quantity }) => [sale_item.id, quantity]));

/** Of a return that no manager has allowed, or not yet: no goods have come back for it, and nobody was paid. */
export const heldBack = (record: SaleRecord) =>
  record.record_type === 'return' && ['pending', 'rejected'].includes(record.status) ? record.status : undefined;

const paymentOf = (record: SaleRecord) => (record.record_type === 'payment' ? record : record.payment);

type FormatAmount = (amount: number) => string;

export const idOf = ({ record_type, id }: SaleRecord) => `${record_type} ${id}`;

/** Whether a return has come since that a manager has yet to allow. */
export function isAskedSince(before: Sale, now: Sale) {
  const known = before.records.map(idOf);
  return now.records.some((record) => heldBack(record) === 'pending' && !known.includes(idOf(record)));
}

function wordsOf(sale: Sale, record: SaleRecord, formatAmount: FormatAmount) {
  const payment = paymentOf(record);
  return [
    record.record_type === 'payment' && payment?.type === 'sale_refund' ? 'Refund' : capitalize(record.record_type),
    heldBack(record),
    payment?.amount ? `${formatAmount(payment.amount)} ${payment.method}` : undefined,
    goodsInWords(sale, goodsIn(record)),
    record.record_type === 'return' && record.return_conditions.join(', '),
    record.record_type === 'delivery' && record.delivery_method,
    formatDateTime(record.created_at, 'lll'),
  ];
}

/** What the sale records already on the same side, in words: a colleague may have entered the same with other figures. */
export const recordsLike = (sale: Sale, { isReturn, goods, amount = 0 }: SaleEntry, formatAmount: FormatAmount) =>
  sale.records
    // Of an exchange, the money that it carries over stands beside its goods.
    .filter((record) => paymentOf(record)?.method !== 'exchange')
    .filter((record) => isReturn === (record.record_type === 'return' || paymentOf(record)?.type === 'sale_refund'))
    .map((record) => ({ record, has: { money: paymentOf(record)?.amount ?? 0, goods: goodsIn(record) } }))
    .filter(({ has }) => isReturn || (amount && has.money) || (unitsIn(goods) && unitsIn(has.goods)))
    .map(({ record, has }) => ({
      id: idOf(record),
      /** A colleague may have entered the money and not the goods, or some of them. Nothing came of a return that waits. */
      isPart:
        !heldBack(record) &&
        (amount > has.money || sale.items.some(({ id }) => (goods[id] ?? 0) > (has.goods[id] ?? 0))),
      has,
      words: wordsOf(sale, record, formatAmount),
      at: Date.parse(record.created_at),
    }));

/** Goods that the customer has fetched since, in words: money may go back for them. */
export function handedOverSince(before: Sale, now: Sale, formatAmount: FormatAmount) {
  const known = before.records.map(idOf);
  return now.records
    .filter((record) => record.record_type === 'delivery' && !known.includes(idOf(record)))
    .map((record) => [...wordsOf(now, record, formatAmount), 'the refund may be for these']);
}

const movedAt = (record: SaleRecord) => Date.parse((paymentOf(record) ?? record).created_at);

/** What to know before a return is allowed: what moved since it was asked for, and what the customer no longer gets. */
export function beforeApproval(returnId: number, sale: Sale, formatAmount: FormatAmount) {
  const { records } = sale;
  const asked = records.find(({ record_type, id }) => record_type === 'return' && id === returnId);
  const moved = records.filter((record) => !heldBack(record) && movedAt(record) > Date.parse(asked?.created_at ?? ''));
  const told = moved.map((record) => inWords(wordsOf(sale, record, formatAmount))).join('; ');
  const isFetched = moved.some(({ record_type }) => record_type === 'delivery');
  return [
    told && `Since this return was asked for, there is also: ${told}.`,
    isFetched && 'The refund may be for goods that the customer has taken by now.',
    releasedText(sale),
  ]
    .filter(Boolean)
    .join(' ');
}

/** Known by the line of the sale that it is about, or by what it says of all of them. */
type Figure = { of: number | 'paid' | 'kept' | 'due'; value: string | number; words: string };

/** The figures on which an entry rests, with the words for them. */
function figuresOf(sale: Sale, entry: SaleEntry, formatAmount: FormatAmount): Figure[] {
  const { isReturn, isExchange, goods, amount } = entry;
  if (isReturn) {
    // What is due back is what was paid beyond all that the customer keeps, also of lines that don't come back now.
    const lines = sale.items.map((item) => ({
      of: item.id,
      value: returnableQty(item),
      words: `of ${itemName(item)} can come back`,
    }));
    const paid: Figure = { of: 'paid', value: formatAmount(refundable(sale)), words: 'can be refunded' };
    if (!isExchange) return [paid, ...lines];
    // Goods that the customer still waits for count there, too: they stay theirs.
    const words = 'is the price of all that the customer keeps';
    return [paid, { of: 'kept', value: formatAmount(sale.net_price), words }, ...lines];
  }
  const lines = sale.items
    .filter(({ id }) => id in goods)
    .map((item) => ({
      of: item.id,
      value: item.delivered_qty,
      words: `of ${itemName(item)} went to the customer`,
    }));
  return amount ? [{ of: 'due', value: formatAmount(dueOf(sale)), words: 'is left to pay' }, ...lines] : lines;
}

/** What others have changed of all that an entry rests on, in words for the user. */
export function changeUnder(entry: SaleEntry, seen: Sale, now: Sale, formatAmount: FormatAmount) {
  const before = figuresOf(seen, entry, formatAmount);
  const changes = figuresOf(now, entry, formatAmount).flatMap(({ of, value, words }) => {
    const was = before.find((figure) => figure.of === of)?.value;
    return value === was ? [] : [`${value} ${words}, no longer ${was}`];
  });
  const others = changes.length - MOST_SHOWN;
  const told = [...changes.slice(0, MOST_SHOWN), others > 0 && `${counted(others, 'other line')} changed too`];
  return changes.length > 0 && `By now ${told.filter(Boolean).join(', and ')}.`;
}
