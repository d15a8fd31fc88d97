import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import type { Sale, SaleItem } from '@/records/sale';
import type { SaleRecordRequest } from '@/records/sale-requests';
import type { UploadFile } from '@/records/upload';
import type { Problem } from '../problem';
import { dueOf } from '../sale-facts';

/** A payment, a delivery or both. */
export interface RecordEntry {
  /** Units handed over, by the id of the sale's line. */
  qtyByItemId: Record<number, number>;
  quantity: number;
  amount: number;
  paymentMethod: SaleRecordRequest['payment_method'];
  deliveryMethod: SaleRecordRequest['delivery_method'];
  note?: string;
  receipt?: UploadFile;
}

export type RecordAction = 'payment' | 'delivery' | 'payment_delivery';

/** The fields of the dialog. */
export interface RecordForm extends Pick<RecordEntry, 'qtyByItemId' | 'paymentMethod' | 'deliveryMethod' | 'receipt'> {
  /** Not chosen yet. */
  action?: RecordAction;
  amount: string;
  note: string;
}

export const EMPTY_FORM: RecordForm = {
  amount: '',
  paymentMethod: 'cash',
  qtyByItemId: {},
  deliveryMethod: 'pickup',
  note: '',
};

/** The sale before the record. */
export interface OpenSale {
  amountDue: number;
  /** The lines with reserved units. */
  items: SaleItem[];
  /** Without returned units, like `totalDelivered`. */
  totalQty: number;
  totalDelivered: number;
  requireReceiptOnComplete: boolean;
  hasExistingReceipt: boolean;
}

export const hasPayment = ({ action }: RecordForm) => action !== 'delivery';
export const hasDelivery = ({ action }: RecordForm) => action !== 'payment';

export const reservedIn = (items: SaleItem[]) => sumOf(items, ({ reserved_qty }) => reserved_qty);

/** All reserved units. */
export const allOf = (items: SaleItem[]): RecordEntry['qtyByItemId'] =>
  Object.fromEntries(items.map(({ id, reserved_qty }) => [id, reserved_qty]));

export function toEntry(form: RecordForm): RecordEntry {
  const { amount, paymentMethod, deliveryMethod, note, receipt } = form;
  const qtyByItemId = hasDelivery(form) ? form.qtyByItemId : {};
  return {
    qtyByItemId,
    quantity: sumOf(Object.values(qtyByItemId), (quantity) => quantity),
    amount: hasPayment(form) ? roundMoney(Number(amount)) : 0,
    paymentMethod,
    deliveryMethod,
    note: note || undefined,
    receipt,
  };
}

/** Whether everything is paid and handed over after this entry. */
export const completesSale = ({ quantity, amount }: RecordEntry, { totalDelivered, totalQty, amountDue }: OpenSale) =>
  totalDelivered + quantity >= totalQty && amount >= amountDue;

/** What is due, sold and delivered so far. */
export const progressOf = (sale: Sale) => ({
  amountDue: dueOf(sale),
  // `net_quantity` leaves out units that went back on sale before they were fetched.
  totalQty: sale.net_quantity || sumOf(sale.items, ({ quantity, returned_qty }) => quantity - returned_qty),
  totalDelivered: sumOf(sale.items, ({ delivered_qty, returned_qty }) => delivered_qty - returned_qty),
});

type AfterRecord = { amountDueAfter: number; deliveredQtyAfter: number; totalQty: number };

const isSaleCompleted = ({ amountDueAfter, deliveredQtyAfter, totalQty }: AfterRecord) =>
  amountDueAfter <= 0 && totalQty > 0 && deliveredQtyAfter >= totalQty;

/** The same words for a payment, a delivery and both at once. */
export function saleRecordSuccessCopy(isCompleted: boolean, isPaid: boolean) {
  if (isCompleted) return { title: 'Sale completed', message: 'Sale completed successfully.' };
  const message = isPaid ? 'Payment recorded. Delivery is still outstanding.' : 'Payment recorded successfully.';
  return { title: 'Payment recorded', message };
}

/** The sale after a record. */
export function afterRecord({ amount, quantity }: Pick<RecordEntry, 'amount' | 'quantity'>, sale: Sale) {
  const { amountDue, totalQty, totalDelivered } = progressOf(sale);
  const amount_due = Math.max(0, roundMoney(amountDue - amount));
  const deliveredQtyAfter = totalDelivered + quantity;
  const isCompleted = isSaleCompleted({ amountDueAfter: amount_due, deliveredQtyAfter, totalQty });
  return { isCompleted, amount_paid: roundMoney(sale.amount_paid + amount), amount_due };
}

export function toRecordRequest(entry: RecordEntry, sale: Sale): SaleRecordRequest {
  const { isCompleted, ...money } = afterRecord(entry, sale);
  return {
    amount: entry.amount,
    qty_by_item_id: entry.qtyByItemId,
    total_qty: entry.quantity,
    payment_method: entry.paymentMethod,
    delivery_method: entry.deliveryMethod,
    note: entry.note,
    receipt: entry.receipt,
    title: sale.title || undefined,
    status: isCompleted ? 'completed' : 'active',
    ...money,
  };
}

const lacksReceipt = (entry: RecordEntry, sale: OpenSale) =>
  sale.requireReceiptOnComplete && !sale.hasExistingReceipt && !entry.receipt && completesSale(entry, sale);

const RECEIPT_REQUIRED: Problem = {
  title: 'Receipt required',
  message: 'Receipt is required before completing this sale.',
};

function deliveryProblem(entry: RecordEntry, sale: OpenSale): Problem | undefined {
  const invalid = (message: string) => ({ title: 'Invalid quantity', message, isBlocking: true });
  const { quantity, qtyByItemId } = entry;
  if (!(quantity > 0) || !Object.values(qtyByItemId).every(Number.isInteger)) {
    return invalid('Enter a valid delivery quantity.');
  }
  if (sale.items.some(({ id, reserved_qty }) => (qtyByItemId[id] ?? 0) > reserved_qty)) {
    return invalid('Delivery quantity cannot be more than reserved quantity.');
  }
  return lacksReceipt(entry, sale) ? { ...RECEIPT_REQUIRED, isBlocking: true } : undefined;
}

function paymentProblem(entry: RecordEntry, sale: OpenSale): Problem | undefined {
  const invalid = (message: string) => ({ title: 'Invalid payment', message });
  const { amount } = entry;
  if (!(amount > 0 && Number.isFinite(amount))) return invalid('Enter a valid payment amount.');
  if (amount > sale.amountDue) return invalid('Payment cannot be more than outstanding balance.');
  return lacksReceipt(entry, sale) ? RECEIPT_REQUIRED : undefined;
}

/** Checks the goods first, then the payment. */
export const recordProblem = (form: RecordForm, entry: RecordEntry, sale: OpenSale) =>
  (hasDelivery(form) ? deliveryProblem(entry, sale) : undefined) ??
  (hasPayment(form) ? paymentProblem(entry, sale) : undefined);
