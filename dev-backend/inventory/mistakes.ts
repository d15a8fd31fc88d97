/*
 * Checks the stock of each batch and then each movement by itself, and describes what doesn't fit.
 * The inventory feature exports it as its check of the books, so it must only read.
 */
import type { Data } from '../core/data';
import { sumUp } from './stock';

/** Describes negative stock, and movements that belong to no batch or sale. */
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
    const isLost = movement.batch !== null && (batch?.store !== movement.store || batch.variant !== movement.variant);
    // Any amount other than zero counts, so a movement that releases units needs its sale line as
    // much as one that reserves them.
    if ((movement.reserved || movement.backordered) && movement.sale_item === null) {
      mistakes.push(`Movement ${movement.id} holds units for nobody.`);
    }
    if (isLost) mistakes.push(`Movement ${movement.id} is about a batch that lies elsewhere.`);
  }
  return mistakes;
}
