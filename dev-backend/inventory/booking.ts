import type { Data } from '../core/data';
import { refusal } from '../core/refusal';
import type { BatchRow, Change, MovementRow } from './rows';
import { batchesOf, batchesOfLine, movementsOf, type StockedBatch, shelfOf, sumUp } from './stock';

/** The place, time, user and reason of a stock change. */
export interface Occasion extends Pick<MovementRow, 'store' | 'variant' | 'user' | 'created_at'> {
  reason_code: string;
  sale_item?: number;
  note?: string;
}

/**
 * For each kind of movement: where its units come from, how one unit changes the counters, and the name of the event.
 * "held" units are those reserved for the line of the sale itself.
 */
const kinds = {
  sale: { from: 'free', change: { on_hand: -1 }, name: 'sale' },
  sale_reserved: { from: 'free', change: { reserved: 1 }, name: 'sale_reserved' },
  sale_released: { from: 'held', change: { reserved: -1 }, name: 'sale_released' },
  sale_delivered: { from: 'held', change: { reserved: -1, on_hand: -1 }, name: 'sale_delivered' },
  backorder_arrived: { from: 'free', change: { reserved: 1, backordered: -1 }, name: 'sale_reserved' },
  backorder_again: { from: 'held', change: { reserved: -1, backordered: 1 }, name: 'sale_released' },
  damaged: { from: 'free', change: { on_hand: -1, damaged: 1 }, name: 'damaged' },
  lost: { from: 'free', change: { on_hand: -1, lost: 1 }, name: '' },
  removed: { from: 'free', change: { on_hand: -1 }, name: '' },
  transferred: { from: 'free', change: { on_hand: -1 }, name: 'transfer_out' },
  repaired: { from: 'damaged', change: { damaged: -1, on_hand: 1 }, name: 'repaired' },
  found: { from: 'lost', change: { lost: -1, on_hand: 1 }, name: 'found' },
  repaired_as_used: { from: 'damaged', change: { damaged: -1 }, name: 'sold_on_as_used' },
  found_as_used: { from: 'lost', change: { lost: -1 }, name: 'sold_on_as_used' },
} as const;

type MovementKind = keyof typeof kinds;

/** Adds a movement, which is the only way to change stock. */
export function addMovement(
  data: Data,
  occasion: Occasion,
  event_type: string,
  batch: number | null,
  change: Change,
): void {
  const { on_hand = 0, reserved = 0, damaged = 0, lost = 0, backordered = 0 } = change;
  const { store, variant, user, created_at, reason_code, sale_item = null, note = '' } = occasion;
  data.movements.insert({
    store,
    variant,
    user,
    created_at,
    sale_item,
    note,
    event_type,
    reason_code,
    batch,
    on_hand,
    reserved,
    damaged,
    lost,
    backordered,
  });
}

/**
 * The batches in the order in which they are sold: by expiry date, then by age. Those without a date come after the
 * others, and expired ones last.
 */
function inOrderOfSale(batches: StockedBatch[], today: string): StockedBatch[] {
  /** As texts: "2026-05-09" comes before "9999", and that before "expired 2025-01-31". */
  const rank = ({ batch: { expiry_date } }: StockedBatch) =>
    expiry_date && expiry_date <= today ? `expired ${expiry_date}` : (expiry_date ?? '9999');
  return batches.sort((a, b) => (rank(a) < rank(b) ? -1 : rank(a) > rank(b) ? 1 : a.batch.id - b.batch.id));
}

interface Taken {
  batch: BatchRow;
  units: number;
}

/** Moves units out of one batch, or out of several. Refuses if there are too few. */
export function moveUnits(
  data: Data,
  occasion: Occasion,
  kind: MovementKind,
  units: number,
  batch?: BatchRow,
): Taken[] {
  const { from, change, name } = kinds[kind];
  const isHeld = from === 'held';
  const batches = isHeld
    ? batchesOfLine(data, occasion.sale_item ?? 0)
    : batchesOf(data, occasion.store, occasion.variant);
  const taken: Taken[] = [];
  let missing = units;
  for (const candidate of inOrderOfSale(batches, occasion.created_at.slice(0, 10))) {
    if (batch && candidate.batch !== batch) continue;
    const some = Math.min(missing, candidate.stock[isHeld ? 'reserved' : from]);
    if (some > 0) taken.push({ batch: candidate.batch, units: some });
    missing -= Math.max(0, some);
  }
  if (missing > 0) throw refusal(400, `Only ${units - missing} units are available.`);
  for (const part of taken) {
    const changes = Object.entries(change).map(([counter, sign]) => [counter, sign * part.units]);
    addMovement(data, occasion, name, part.batch.id, Object.fromEntries(changes));
  }
  if ('on_hand' in change && change.on_hand > 0) serveBackorders(data, occasion);
  return taken;
}

/** The sale lines that reserved or back-ordered units, earliest first. */
function linesWith(movements: MovementRow[], counter: 'reserved' | 'backordered'): number[] {
  const lines = movements.flatMap((movement) =>
    movement.sale_item !== null && movement[counter] > 0 ? [movement.sale_item] : [],
  );
  return [...new Set(lines)];
}

/** Free units go to the customers who wait for them, in the order in which they bought. */
export function serveBackorders(data: Data, { store, variant, user, created_at }: Occasion): void {
  const movements = movementsOf(data, store, variant);
  let { free, backordered } = sumUp(movements);
  if (free <= 0 || backordered <= 0) return;
  for (const sale_item of linesWith(movements, 'backordered')) {
    const units = Math.min(free, sumUp(data.movements.where('sale_item', sale_item)).backordered);
    if (units <= 0) continue;
    const occasion = { store, variant, user, created_at, reason_code: 'sale', sale_item };
    moveUnits(data, occasion, 'backorder_arrived', units);
    free -= units;
    backordered -= units;
  }
}

/** Frees units that were held for earlier customers; the latest of them wait for the next delivery. */
export function takeFromReserved(data: Data, { store, variant, user, created_at }: Occasion, units: number): void {
  let missing = units;
  for (const sale_item of linesWith(movementsOf(data, store, variant), 'reserved').reverse()) {
    const some = Math.min(missing, sumUp(data.movements.where('sale_item', sale_item)).reserved);
    if (some <= 0) continue;
    const occasion = { store, variant, user, created_at, reason_code: 'sale', sale_item };
    moveUnits(data, occasion, 'backorder_again', some);
    missing -= some;
  }
  if (missing > 0) throw refusal(400, `Only ${units - missing} units are reserved.`);
}

/** Adds a variant to a store, at first without stock. */
export function keepOnShelf(data: Data, store: number, variant: number, low_stock_threshold = 0): void {
  data.shelves.insert({ store, variant, low_stock_threshold, backorder_allowed: false });
}

type Receipt = Pick<BatchRow, 'source_type' | 'cost_price'> & Partial<BatchRow>;

/** Receives units into a store as a new batch. */
export function receive(data: Data, occasion: Occasion, units: number, receipt: Receipt): BatchRow {
  const { store, variant, user, created_at, note = '' } = occasion;
  if (!shelfOf(data, store, variant)) keepOnShelf(data, store, variant);
  const batch = data.batches.insert({
    store,
    variant,
    batch_number: '',
    mfg_date: null,
    expiry_date: null,
    supplier_name: '',
    purchase_order: null,
    received_by: user,
    created_at,
    note,
    ...receipt,
  });
  if (!batch.batch_number) batch.batch_number = `BN-${created_at.slice(0, 10).replaceAll('-', '')}-${batch.id}`;
  addMovement(data, occasion, '', batch.id, { on_hand: units });
  serveBackorders(data, occasion);
  return batch;
}
