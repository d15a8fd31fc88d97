import type { SaleFulfillmentStatus, SaleItemStatus, SalePaymentStatus, SaleStatus } from '@/records/sale';
import type { Data } from '../core/data';
import { roundMoney, sum } from '../core/money';
import type { SaleItemRow, SaleRow } from './rows';

/** The units of a line, counted by where they are now. */
interface Units {
  sold: number;
  delivered: number;
  returned: number;
  reserved: number;
  backordered: number;
  /** Never handed over, and on sale again. */
  released: number;
}

export function unitsOf(data: Data, { id, quantity }: SaleItemRow): Units {
  const units = { sold: quantity, delivered: 0, returned: 0, reserved: 0, backordered: 0, released: 0 };
  for (const { on_hand, damaged, reserved, backordered } of data.movements.where('sale_item', id)) {
    if (on_hand < 0) units.delivered -= on_hand;
    else units.returned += on_hand + damaged;
    units.reserved += reserved;
    units.backordered += backordered;
  }
  units.released = quantity - units.delivered - units.reserved - units.backordered;
  return units;
}

/** The price of a line without its returned and released units. */
export function netPrice({ total_price }: SaleItemRow, { sold, returned, released }: Units): number {
  return returned + released === 0 ? total_price : roundMoney((total_price * (sold - returned - released)) / sold);
}

/** The price of units that are returned now: the line's price before, less its price after, so that no cent is lost. */
export const priceBack = (item: SaleItemRow, units: Units, quantity: number): number =>
  roundMoney(netPrice(item, units) - netPrice(item, { ...units, returned: units.returned + quantity }));

export interface SaleTotals {
  quantity: number;
  delivered_qty: number;
  returned_qty: number;
  total_price: number;
  net_quantity: number;
  net_price: number;
  amount_paid: number;
  amount_refunded: number;
  amount_due: number;
  status: SaleStatus;
  payment_status: SalePaymentStatus;
  fulfillment_status: SaleFulfillmentStatus;
}

function fulfillmentOf(units: Units): SaleFulfillmentStatus {
  const { sold, delivered, returned, reserved, backordered, released } = units;
  if (reserved + backordered > 0) {
    return delivered > 0 ? 'partial_delivery' : reserved > 0 ? 'reserved' : 'backordered';
  }
  if (returned > 0) return returned === delivered ? 'returned' : 'partial_returned';
  return released === sold ? 'released' : 'delivered';
}

/** A sale stays open while the customer owes money or the shop owes a refund. */
function statusOf(units: Units, isReversed: boolean, owed: number): SaleStatus {
  const { delivered, returned, reserved, backordered } = units;
  const isOpen = reserved + backordered > 0 || owed !== 0;
  if (isReversed || returned > 0) return isOpen || delivered > returned ? 'partial_reversed' : 'reversed';
  if (isOpen) return 'active';
  return delivered > 0 ? 'completed' : 'cancelled';
}

function paymentOf(total: number, paid: number, refunded: number, due: number): SalePaymentStatus {
  if (refunded > 0) return refunded >= paid ? 'refunded' : 'partial_refunded';
  if (paid === 0 && total > 0) return 'unpaid';
  return due === 0 ? 'paid' : 'partial';
}

/** Works out the sums and states of a sale from its stock movements and payments. */
export function saleTotals(data: Data, { id, items, free, reversed }: SaleRow): SaleTotals {
  const units = { sold: 0, delivered: 0, returned: 0, reserved: 0, backordered: 0, released: 0 };
  let net = 0;
  for (const item of items) {
    const line = unitsOf(data, item);
    for (const name of Object.keys(units) as (keyof Units)[]) units[name] += line[name];
    net = roundMoney(net + netPrice(item, line));
  }
  const payments = data.payments.where('sale', id);
  const paid = sum(payments, ({ type, amount }) => (type === 'sale' ? amount : 0));
  const refunded = sum(payments, ({ type, amount }) => (type === 'sale_refund' ? amount : 0));
  const total = sum(items, (item) => item.total_price);
  // A refund without returned goods is owed again.
  const owed = free ? 0 : roundMoney(net - paid + refunded);
  const due = Math.max(0, owed);
  return {
    quantity: units.sold,
    delivered_qty: units.delivered,
    returned_qty: units.returned,
    total_price: total,
    net_quantity: units.sold - units.returned - units.released,
    net_price: net,
    amount_paid: paid,
    amount_refunded: refunded,
    amount_due: due,
    status: statusOf(units, reversed, owed),
    payment_status: free ? 'free' : paymentOf(total, paid, refunded, due),
    fulfillment_status: fulfillmentOf(units),
  };
}

export function itemStatus({ sold, delivered, returned, reserved, backordered }: Units): SaleItemStatus {
  if (returned > 0) return returned === delivered ? 'returned' : 'partial_returned';
  if (delivered === sold) return 'delivered';
  if (delivered > 0) return 'partial_delivery';
  return reserved > 0 || backordered === 0 ? 'reserved' : 'backordered';
}
