import type { InventoryRow } from '@/records/variant';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import type { BatchRow, Change, MovementRow, ShelfRow } from './rows';

/** The cost of all units on hand. */
export const stockValue = (data: Data, movements: readonly MovementRow[]): number =>
  sum(movements, ({ batch, on_hand }) => on_hand * (data.batches.get(batch)?.cost_price ?? 0));

/** The counters of some stock. Free units are on hand and not reserved. */
interface Stock extends Required<Change> {
  free: number;
}

export function sumUp(movements: readonly MovementRow[]): Stock {
  const stock = { on_hand: 0, reserved: 0, damaged: 0, lost: 0, backordered: 0, free: 0 };
  for (const movement of movements) {
    stock.on_hand += movement.on_hand;
    stock.reserved += movement.reserved;
    stock.damaged += movement.damaged;
    stock.lost += movement.lost;
    stock.backordered += movement.backordered;
  }
  stock.free = stock.on_hand - stock.reserved;
  return stock;
}

/** The movements of a variant in one store, in the order in which they happened. */
export function movementsOf(data: Data, store: number, variant: number): MovementRow[] {
  return data.movements.where('variant', variant).filter((movement) => movement.store === store);
}

export function stockOf(data: Data, store: number, variant: number): Stock {
  return sumUp(movementsOf(data, store, variant));
}

export interface StockedBatch {
  batch: BatchRow;
  stock: Stock;
}

/** The batches of a variant in one store, oldest first, with what is left of each. */
export function batchesOf(data: Data, store: number, variant: number): StockedBatch[] {
  return data.batches
    .where('variant', variant)
    .filter((batch) => batch.store === store)
    .map((batch) => ({ batch, stock: sumUp(data.movements.where('batch', batch.id)) }));
}

/** The batches that served one line of a sale, each with what this line changed in its stock. */
export function batchesOfLine(data: Data, line: number): StockedBatch[] {
  const movements = data.movements.where('sale_item', line);
  return [...new Set(movements.map((movement) => movement.batch))].flatMap((id) => {
    const batch = data.batches.get(id);
    return batch ? [{ batch, stock: sumUp(movements.filter((movement) => movement.batch === id)) }] : [];
  });
}

export function shelfOf(data: Data, store: number, variant: number): ShelfRow | undefined {
  return data.shelves.where('variant', variant).find((shelf) => shelf.store === store);
}

/** The stock of a variant in a store, as every page shows it. */
export function inventoryOf(data: Data, store: number, variant: number): InventoryRow {
  const stock = stockOf(data, store, variant);
  const shelf = shelfOf(data, store, variant);
  return {
    variant_id: variant,
    quantity: stock.on_hand,
    available_qty: stock.free,
    reserved_qty: stock.reserved,
    backordered_qty: stock.backordered,
    damaged_qty: stock.damaged,
    lost_qty: stock.lost,
    low_stock_threshold: shelf?.low_stock_threshold ?? 0,
    backorder_allowed: shelf?.backorder_allowed ?? false,
  };
}

export function isLow({ available_qty, low_stock_threshold }: InventoryRow): boolean {
  return available_qty <= low_stock_threshold;
}
