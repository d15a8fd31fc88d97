/*
 * Turns batches and movements into the records that pages show. Quantities are worked out from the
 * movements on each call: batchRecord adds up those of one batch, and history keeps running totals
 * over the list it is given. Both depend on the order of the movements.
 */
import type { StockBatch, StockHistoryEvent, StockSource } from '@/records/variant';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import { person } from '../users/person';
import type { BatchRow, MovementRow } from './rows';
import { sumUp } from './stock';

const sources: Record<StockSource, string> = {
  opening_stock: 'Opening stock',
  supply: 'Supply',
  transfer: 'Transfer',
  return: 'Return',
  adjustment: 'Adjustment',
  legacy_migration: 'Earlier records',
};

/** A batch with its quantities, which are sums of its movements. */
export function batchRecord(data: Data, batch: BatchRow, today: string): StockBatch {
  const movements = data.movements.where('batch', batch.id);
  // Adds up the size of the on_hand changes that the test picks, without their sign, so a movement
  // of -3 counts as 3.
  const units = (counts: (movement: MovementRow) => boolean) =>
    sum(movements, (movement) => (counts(movement) ? Math.abs(movement.on_hand) : 0));
  const isReturned = ({ event_type }: MovementRow) => event_type === 'sale_returned';
  const isBack = ({ event_type }: MovementRow) => event_type === 'repaired' || event_type === 'found';
  const order = data.purchaseOrders.get(batch.purchase_order);
  // A batch counts as expired on its expiry date already, not from the day after. The days are
  // compared as text, which needs both to be written year first.
  const is_expired = batch.expiry_date !== null && batch.expiry_date <= today;
  // The quantity is what the first movement brought in, so the receipt has to come first. Issued
  // units leave out those that came back as repaired or found: -3, -2 and then +1 repaired give 5
  // - 1 = 4. Returned units are not taken off but shown as restored.
  return {
    id: batch.id,
    batch_number: batch.batch_number,
    quantity: movements[0]?.on_hand ?? 0,
    available_qty: sumUp(movements).free,
    issued_qty: units((movement) => movement.on_hand < 0) - units(isBack),
    restored_qty: units(isReturned),
    expired_qty: units((movement) => movement.reason_code === 'expired'),
    is_expired,
    cost_price: batch.cost_price,
    mfg_date: batch.mfg_date,
    expiry_date: batch.expiry_date,
    expired_at: is_expired ? `${batch.expiry_date}T00:00:00.000Z` : null,
    created_at: batch.created_at,
    source_type: batch.source_type,
    source_label: sources[batch.source_type],
    supplier_name: batch.supplier_name,
    supplier_organization_name: data.organizations.get(order?.supplier)?.name ?? '',
    purchase_order_reference: order?.reference ?? '',
    reference: '',
    received_by_name: person(data, batch.received_by)?.full_name ?? '',
    received_at: batch.created_at,
    note: batch.note,
  };
}

/** The stock history of a variant in a store, latest first, each movement with the stock after it. */
export function history(movements: MovementRow[]): StockHistoryEvent[] {
  // Sorts the given array in place, so callers must pass one of their own, such as the filtered
  // copy from movementsOf. Movements of the same moment keep their order.
  const inOrder = movements.sort((a, b) => (a.created_at < b.created_at ? -1 : a.created_at > b.created_at ? 1 : 0));
  // An empty sum serves as the running total, starting at zero. Its free counter is not kept up
  // below, which is why the available units are worked out anew for each row.
  const after = sumUp([]);
  // Totals have to be built oldest first and reversed only afterwards: +20 and then -3 give 20 and
  // 17 on hand, shown as 17 above 20.
  return inOrder
    .map((movement) => {
      after.on_hand += movement.on_hand;
      after.reserved += movement.reserved;
      after.damaged += movement.damaged;
      return {
        id: movement.id,
        event_type: movement.event_type,
        reason_code: movement.reason_code,
        created_at: movement.created_at,
        qty_delta_on_hand: movement.on_hand,
        qty_delta_reserved: movement.reserved,
        qty_delta_damaged: movement.damaged,
        on_hand_after: after.on_hand,
        available_after: after.on_hand - after.reserved,
        reserved_after: after.reserved,
        damaged_after: after.damaged,
        note: movement.note,
      };
    })
    .reverse();
}
