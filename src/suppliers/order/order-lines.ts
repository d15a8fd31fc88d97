import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { readWritten } from '@/forms/number-text';
import type { PurchaseOrder, PurchaseOrderLine } from '@/records/purchase-order';

type Counts = Pick<PurchaseOrderLine, 'quantity' | 'quantity_received'>;

export const lineOf = ({ items }: Pick<PurchaseOrder, 'items'>, lineId: number) =>
  items.find(({ id }) => id === lineId);
type Units = { item_id: number; quantity: number };

export const idsIn = (some: Units[]) => some.map(({ item_id }) => item_id);
export const quantityIn = (some: Units[], lineId: number) =>
  some.find(({ item_id }) => item_id === lineId)?.quantity ?? 0;
export const receivedOf = (order: PurchaseOrder, lineId: number) => lineOf(order, lineId)?.quantity_received ?? 0;

export const remainingOf = ({ quantity, quantity_received }: Counts) => quantity - quantity_received;

/** Whether goods can be booked to the buyer's store: what was never imported there has no place in it. */
export const isToReceive = (line: PurchaseOrderLine) => remainingOf(line) > 0 && Boolean(line.retailer_variant);

/** What somebody has entered doesn't vanish once others have filled the line. */
export const hasBox = (line: PurchaseOrderLine, typed?: string) =>
  isToReceive(line) || (Boolean(line.retailer_variant) && Number(typed) > 0);

/** How many units of a line its user says have come: an empty box means all that are still to come; no number, none. */
export function quantityEntered(line: Counts, typed = ''): number {
  if (!typed.trim()) return remainingOf(line);
  return Math.max(0, Number(readWritten(typed.trim()))) || 0;
}

/** How many of them can still be received. */
export const quantityToReceive = (line: Counts, typed?: string) =>
  Math.min(quantityEntered(line, typed), remainingOf(line));

export const WHOLE_UNITS = 'Receive whole units.';

/** What whoever fills the box has to know. */
export function receiveNote(line: Counts, typed?: string): string | undefined {
  const entered = quantityEntered(line, typed);
  if (entered === 0) return 'None of these.';
  if (entered % 1) return WHOLE_UNITS;
  if (entered > remainingOf(line)) return `Only ${remainingOf(line)} still to come.`;
  return typed?.trim() === '' ? `Left empty, all ${entered} are received.` : undefined;
}

export const isOver = ({ status }: Pick<PurchaseOrder, 'status'>) => status === 'completed' || status === 'cancelled';

/**
 * The units of an order, and what the buyer pays for them: once it is over, only for what has arrived. Nobody knows that
 * while one of them has no price.
 */
export function figuresOf({ status, items }: Pick<PurchaseOrder, 'status' | 'items'>) {
  const hasPrices = items.length > 0 && items.every(({ unit_price }) => (unit_price ?? '') !== '');
  const owed = isOver({ status }) ? 'quantity_received' : 'quantity';
  const total = sumOf(items, (line) => line[owed] * Number(line.unit_price));
  return {
    ordered: sumOf(items, ({ quantity }) => quantity),
    received: sumOf(items, ({ quantity_received }) => quantity_received),
    remaining: sumOf(items, (line) => Math.max(0, remainingOf(line))),
    total: hasPrices ? roundMoney(total) : undefined,
  };
}

export function lineDetail({ unit_price, ...line }: PurchaseOrderLine): string {
  const remaining = remainingOf(line);
  return [
    `Ordered ${line.quantity}`,
    `Received ${line.quantity_received}`,
    remaining > 0 && `Remaining ${remaining}`,
    (unit_price ?? '') !== '' && `${unit_price} each`,
  ]
    .filter(Boolean)
    .join(' · ');
}
