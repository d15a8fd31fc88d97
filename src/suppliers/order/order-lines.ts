import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { readWritten } from '@/forms/number-text';
import type { PurchaseOrder, PurchaseOrderLine, ReceiveReceipt } from '@/records/purchase-order';
import { isRetry } from './receive-keys';

export const remainingOf = ({ quantity, quantity_received }: PurchaseOrderLine) => quantity - quantity_received;

/** A line can be received once its item was imported into the buyer's store. */
export const isToReceive = (line: PurchaseOrderLine) => remainingOf(line) > 0 && Boolean(line.retailer_variant);

/** The lines after these receipts. A retry may count them twice until the order is loaded again. */
export const withReceived = (lines: PurchaseOrderLine[], receipts: ReceiveReceipt[]) =>
  lines.map((line) => {
    const units = receipts.find(({ item_id }) => item_id === line.id)?.quantity ?? 0;
    return { ...line, quantity_received: Math.min(line.quantity, line.quantity_received + units) };
  });

/** The units to send for a line. An empty field means all remaining ones; a retry repeats its quantity, even above that. */
export function quantityToReceive(orderId: number, line: PurchaseOrderLine, typed = ''): number {
  const remaining = remainingOf(line);
  if (!typed.trim()) return remaining;
  const entered = Number(readWritten(typed.trim())) || 0;
  return isRetry(orderId, line.id, entered) ? entered : Math.min(entered, remaining);
}

/** Undefined while a line has no price. */
export function totalOf({ items }: PurchaseOrder): number | undefined {
  const hasPrices = items.length > 0 && items.every(({ unit_price }) => (unit_price ?? '') !== '');
  return hasPrices ? roundMoney(sumOf(items, (line) => line.quantity * Number(line.unit_price))) : undefined;
}

export function lineDetail(line: PurchaseOrderLine): string {
  const { quantity, quantity_received, unit_price } = line;
  const remaining = remainingOf(line);
  return [
    `Ordered ${quantity}`,
    `Received ${quantity_received}`,
    remaining > 0 && `Remaining ${remaining}`,
    (unit_price ?? '') !== '' && `${unit_price} each`,
  ]
    .filter(Boolean)
    .join(' · ');
}
