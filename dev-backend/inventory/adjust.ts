/*
 * Checks and books a manual change of stock. The request is turned into one signed change: a count
 * compares the new total with the units on hand, other reasons state a quantity. A surplus is
 * added and offered to waiting customers, a shortage is taken from the batches.
 */
import { z } from 'zod';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { invalid } from '../core/refusal';
import { units } from '../sales/forms';
import { addMovement, moveUnits, type Occasion, serveBackorders } from './booking';
import { someUnits } from './receipts';
import { stockOf, sumUp } from './stock';

const counted = ['recount', 'correction'];
const removed = ['damaged', 'lost', 'expired', 'sample', 'staff_use', 'giveaway', 'supplier_return'];

/**
 * Fields that depend on the reason are optional here; `adjust` checks them.
 */
export const adjustment = json({
  reason_code: z.enum([...counted, ...removed, 'other']),
  note: z.string().optional(),
  reason_text: z.string().trim().optional(),
  direction: z.enum(['increase', 'decrease']).optional(),
  mode: z.enum(['set', 'delta']),
  set_to: units.optional(),
  quantity: someUnits.optional(),
  batch_id: z.number('is required'),
  repairable: z.boolean().optional(),
});

type Adjustment = z.infer<typeof adjustment.schema>;

/** Corrects the stock of a batch. If a count finds more units missing than the batch has, other batches lose them. */
export function adjust(data: Data, occasion: Occasion, body: Adjustment): void {
  const { reason_code, mode, set_to, quantity, direction, repairable = true } = body;
  const batch = data.batches.get(body.batch_id);
  if (!batch || batch.variant !== occasion.variant || batch.store !== occasion.store) {
    throw invalid({ batch_id: 'This batch does not exist.' });
  }
  const isCount = counted.includes(reason_code);
  if (isCount !== (mode === 'set')) throw invalid({ mode: 'The mode does not go with this reason.' });
  if (reason_code === 'other' && !body.reason_text) throw invalid({ reason_text: 'Enter the reason.' });
  if (reason_code === 'other' && !direction) throw invalid({ direction: 'Choose “increase” or “decrease”.' });
  if (isCount && set_to === undefined) throw invalid({ set_to: 'Set quantity to is required.' });
  if (!isCount && quantity === undefined) throw invalid({ quantity: 'Quantity is required.' });

  const stock = stockOf(data, occasion.store, occasion.variant);
  // A count covers all batches of the variant in the store, not just the chosen one: 10 on hand
  // and 7 counted give -3. For other reasons, a missing direction means a decrease.
  const change = isCount ? (set_to ?? 0) - stock.on_hand : (quantity ?? 0) * (direction === 'increase' ? 1 : -1);
  if (change > 0) {
    // Surplus units of a count come out of the lost pool first.
    const found = isCount ? Math.min(change, stock.lost) : 0;
    moveUnits(data, occasion, 'found', found);
    // With a surplus of 5 and 2 units lost, 2 return to their old batches and 3 join the chosen
    // one. `addMovement` doesn't serve waiting customers, hence the call below.
    if (change > found) addMovement(data, occasion, '', batch.id, { on_hand: change - found });
    serveBackorders(data, occasion);
  }
  if (change >= 0) return;
  // Reserved units can't be counted away. With 6 free units and 7 missing, the count is refused
  // before anything is booked.
  if (isCount && stock.free < -change) {
    throw invalid({
      set_to: `Customers have reserved ${stock.reserved} of these. Count them too, or reverse their sales first.`,
    });
  }
  // Damaged and lost units stay in a pool from which they can return; removed ones are gone for
  // good.
  const kind =
    reason_code === 'damaged' && repairable
      ? 'damaged'
      : reason_code === 'lost' || reason_code === 'expired'
        ? 'lost'
        : 'removed';
  // If a count misses 7 units and the batch has 5 free, it gives 5 and other batches give 2. For
  // other reasons the batch must cover everything, or `moveUnits` refuses.
  const fromBatch = isCount ? Math.min(-change, sumUp(data.movements.where('batch', batch.id)).free) : -change;
  moveUnits(data, occasion, kind, fromBatch, batch);
  moveUnits(data, occasion, kind, -change - fromBatch);
}
