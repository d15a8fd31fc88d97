/*
 * Recomputes stock from the movements and returns one sentence for each place where batches,
 * movements or sale lines disagree with it. The data is only read. Batches come first, then single
 * movements, then each line of each sale, and an empty list means that all of these checks held.
 */
import type { Data } from '../core/data';
import { sumUp } from './stock';

/** What doesn't add up in the books, in words; nothing where they balance. */
export function findMistakes(data: Data): string[] {
  const mistakes: string[] = [];
  const counters = ['on_hand', 'reserved', 'damaged', 'lost', 'free'] as const;

  for (const batch of data.batches.all()) {
    const stock = sumUp(data.movements.where('batch', batch.id));
    for (const counter of counters) {
      if (stock[counter] < 0) mistakes.push(`Batch ${batch.id} has ${stock[counter]} units ${counter}.`);
    }
  }
  for (const movement of data.movements.all()) {
    const batch = data.batches.get(movement.batch);
    // A movement without a batch is exempt. If the batch is not found, the store comparison is
    // already true, so batch.variant is never read from undefined.
    const isLost = movement.batch !== null && (batch?.store !== movement.store || batch.variant !== movement.variant);
    if (isLost) mistakes.push(`Movement ${movement.id} is about a batch that lies elsewhere.`);
  }
  for (const sale of data.sales.all()) {
    const movements = data.movements.where('sale', sale.id);
    for (const item of sale.items) {
      const { on_hand, damaged, reserved } = sumUp(movements.filter((movement) => movement.variant === item.variant));
      const waiting = item.quantity - item.delivered_qty - item.backordered_qty;
      // Of 5 ordered, 2 delivered and 1 backordered, 2 must still be reserved. A cancelled sale
      // must hold none.
      if (reserved !== (sale.cancelled ? 0 : waiting)) {
        mistakes.push(`Sale ${sale.id} waits for ${waiting} of variant ${item.variant}, but ${reserved} are reserved.`);
      }
      const gone = item.delivered_qty - item.returned_qty;
      // Units that leave are negative, hence the sign: on_hand -3 and damaged +1 give 2, which
      // fits 3 delivered and 1 returned.
      const left = -(on_hand + damaged);
      if (left !== gone) {
        mistakes.push(`Sale ${sale.id} took ${gone} of variant ${item.variant}, but ${left} left the shelf.`);
      }
    }
  }
  return mistakes;
}
