import type {
  Sale,
  SaleFulfillmentStatus,
  SaleItemStatus,
  SalePaymentStatus,
  SaleStatus,
  SaleStore,
} from '@/records/sale';
import type { Data } from '../core/data';
import { cents, sum } from '../core/money';
import type { StoreRow } from '../stores/rows';
import { fullName, person } from '../users/person';
import type { SaleItemRow, SaleRow } from './rows';

export interface SaleTotals {
  quantity: number;
  delivered_qty: number;
  returned_qty: number;
  total_price: number;
  net_price: number;
  amount_paid: number;
  amount_refunded: number;
  amount_due: number;
  status: SaleStatus;
  payment_status: SalePaymentStatus;
  fulfillment_status: SaleFulfillmentStatus;
}

function units(items: SaleItemRow[], count: (item: SaleItemRow) => number): number {
  return items.reduce((total, item) => total + count(item), 0);
}

/** A sale's sums and states, all from what was sold, handed over, returned and paid. */
export function saleTotals({ items, records, free, cancelled }: SaleRow): SaleTotals {
  const quantity = units(items, (item) => item.quantity);
  const delivered = units(items, (item) => item.delivered_qty);
  const returned = units(items, (item) => item.returned_qty);
  const total = sum(items, (item) => item.price * item.quantity);
  const net = sum(items, (item) => item.price * (item.quantity - item.returned_qty));
  const payments = records.flatMap((record) => (record.record_type === 'payment' ? [record] : []));
  const paid = sum(payments, (payment) => (payment.type === 'sale' ? payment.amount : 0));
  const refunded = sum(payments, (payment) => (payment.type === 'sale_refund' ? payment.amount : 0));
  const due = free || cancelled ? 0 : Math.max(0, cents(net - (paid - refunded)));

  const payment: SalePaymentStatus = free
    ? 'free'
    : refunded > 0
      ? refunded >= paid
        ? 'refunded'
        : 'partial_refunded'
      : due === 0 && !cancelled
        ? 'paid'
        : paid > 0
          ? 'partial'
          : 'unpaid';
  const fulfillment: SaleFulfillmentStatus = cancelled
    ? 'released'
    : returned > 0
      ? returned === quantity
        ? 'returned'
        : 'partial_returned'
      : delivered === quantity
        ? 'delivered'
        : delivered > 0
          ? 'partial_delivery'
          : items.some((item) => item.backordered_qty > 0)
            ? 'backordered'
            : 'reserved';
  const status: SaleStatus = cancelled
    ? 'cancelled'
    : returned > 0
      ? returned === quantity
        ? 'reversed'
        : 'partial_reversed'
      : delivered === quantity && due === 0
        ? 'completed'
        : 'active';
  return {
    quantity,
    delivered_qty: delivered,
    returned_qty: returned,
    total_price: total,
    net_price: net,
    amount_paid: paid,
    amount_refunded: refunded,
    amount_due: due,
    status,
    payment_status: payment,
    fulfillment_status: fulfillment,
  };
}

function itemStatus(item: SaleItemRow): SaleItemStatus {
  if (item.returned_qty > 0) return item.returned_qty === item.quantity ? 'returned' : 'partial_returned';
  if (item.delivered_qty === item.quantity) return 'delivered';
  if (item.delivered_qty > 0) return 'partial_delivery';
  return item.backordered_qty > 0 ? 'backordered' : 'reserved';
}

function saleStore({ id, name, settings }: StoreRow): SaleStore {
  return {
    id,
    name,
    allow_sale_returns: settings.allow_sale_returns,
    receipt_capture: settings.receipt_capture_enabled,
    receipt_generation_enabled: settings.receipt_generation_enabled,
    settings: { receipt_capture_enabled: settings.receipt_capture_enabled },
  };
}

export function saleRecord(data: Data, row: SaleRow): Sale {
  const { returned_qty, ...totals } = saleTotals(row);
  const store = data.stores.get(row.store);
  const customer = data.customers.get(row.customer);
  if (!store) throw new Error(`Sale ${row.id} has no store`);
  return {
    id: row.id,
    sale_ref: row.sale_ref,
    title: row.title,
    sold_at: row.sold_at,
    sold_by: person(data, row.sold_by),
    store: saleStore(store),
    customer: customer
      ? { id: customer.id, full_name: fullName(customer), phone: customer.phone, address: customer.address }
      : null,
    items: row.items.map((item) => ({
      id: item.id,
      title: item.title,
      product_title: item.product_title,
      product_image: item.product_image,
      variant: item.variant,
      quantity: item.quantity,
      price: item.price,
      total_price: cents(item.price * item.quantity),
      delivered_qty: item.delivered_qty,
      reserved_qty: item.quantity - item.delivered_qty - item.backordered_qty,
      returned_qty: item.returned_qty,
      status: itemStatus(item),
    })),
    ...totals,
    net_quantity: totals.quantity - returned_qty,
    net_delivered: totals.delivered_qty - returned_qty,
    net_paid: cents(totals.amount_paid - totals.amount_refunded),
    receipt: row.receipt,
    records: row.records,
  };
}
