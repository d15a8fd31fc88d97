import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { readWritten } from '@/forms/number-text';
import type { PurchaseOrder, PurchaseOrderLine, ReceiveReceipt } from '@/records/purchase-order';

export const remainingOf = ({ quantity, quantity_received }: PurchaseOrderLine) => quantity - quantity_received;

/** A line can be received once its item was imported into the buyer's store. */
export const isToReceive = (line: PurchaseOrderLine) => remainingOf(line) > 0 && Boolean(line.retailer_variant);

/** The lines after these receipts. A retry may count them twice until the order is loaded again. */
export const withReceived = (lines: PurchaseOrderLine[], receipts: ReceiveReceipt[]) =>
  lines.map((line) => {
    const units = receipts.find(({ item_id }) => item_id === line.id)?.quantity ?? 0;
    return { ...line, quantity_received: Math.min(line.quantity, line.quantity_received + units) };
  });

/**
 * The units to send for a line: what was typed, but at most what remains. An empty field means all that remains.
 * A retry repeats one of the `unconfirmed` quantities: if the answer to 6 of 10 got lost, the order may ask for only 4.
 */
export function quantityToReceive(line: PurchaseOrderLine, typed = '', unconfirmed: number[] = []): number {
  const remaining = remainingOf(line);
  if (!typed.trim()) return remaining;
  const entered = Number(readWritten(typed.trim())) || 0;
  return unconfirmed.includes(entered) ? entered : Math.min(entered, remaining);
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
