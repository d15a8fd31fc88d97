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

/** The figures of a sale that an entry is checked against. */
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

export const openSaleOf = (sale: Sale): OpenSale => ({
  amountDue: dueOf(sale),
  items: sale.items.filter(({ reserved_qty }) => reserved_qty !== 0),
  // `net_quantity` leaves out units that went back on sale before they were fetched.
  totalQty: sale.net_quantity || sumOf(sale.items, ({ quantity, returned_qty }) => quantity - returned_qty),
  totalDelivered: sumOf(sale.items, ({ delivered_qty, returned_qty }) => delivered_qty - returned_qty),
  requireReceiptOnComplete: sale.store.receipt_capture,
  hasExistingReceipt: Boolean(sale.receipt),
});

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
export function isSaleCompleted(entry: RecordEntry, { totalDelivered, totalQty, amountDue }: OpenSale): boolean {
  const deliveredQtyAfter = totalDelivered + entry.quantity;
  const amountDueAfter = roundMoney(amountDue - entry.amount);
  return totalQty > 0 && deliveredQtyAfter >= totalQty && amountDueAfter <= 0;
}

/** Also for a delivery without a payment. */
export function saleRecordSuccessCopy(isCompleted: boolean, isPaid: boolean) {
  if (isCompleted) return { title: 'Sale completed', message: 'Sale completed successfully.' };
  const message = isPaid ? 'Payment recorded. Delivery is still outstanding.' : 'Payment recorded successfully.';
  return { title: 'Payment recorded', message };
}

export function toRecordRequest(entry: RecordEntry, sale: Sale): SaleRecordRequest {
  const open = openSaleOf(sale);
  return {
    amount: entry.amount,
    qty_by_item_id: entry.qtyByItemId,
    total_qty: entry.quantity,
    payment_method: entry.paymentMethod,
    delivery_method: entry.deliveryMethod,
    note: entry.note,
    receipt: entry.receipt,
    title: sale.title || undefined,
    status: isSaleCompleted(entry, open) ? 'completed' : 'active',
    amount_paid: roundMoney(sale.amount_paid + entry.amount),
    amount_due: Math.max(0, roundMoney(open.amountDue - entry.amount)),
  };
}

const lacksReceipt = (entry: RecordEntry, sale: OpenSale) =>
  sale.requireReceiptOnComplete && !sale.hasExistingReceipt && !entry.receipt && isSaleCompleted(entry, sale);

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
