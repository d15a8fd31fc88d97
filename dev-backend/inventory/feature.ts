/*
 * Serves the stock routes: reading inventory, history and batches, and restocking, adjusting,
 * restoring, transferring and setting thresholds. A route that books units first builds an
 * occasion, which says who changes which variant where and when, and which throws for archived
 * variants before anything is booked. The occasion then goes to the booking functions, and the
 * route ends with an entry in the activity log. The reading routes compute their answers from the
 * stored movements and write nothing.
 */
import { z } from 'zod';
import { grants } from '../core/access';
import { json } from '../core/body';
import { dayIn } from '../core/days';
import type { Feature } from '../core/feature';
import { newestFirst, page } from '../core/lists';
import { invalid, refusal } from '../core/refusal';
import { type Call, get, patch, post } from '../core/route';
import { logActivity } from '../organizations/activities';
import { copyVariant } from '../products/add';
import { lowStock, lowStockRecord, names, productOf } from '../products/records';
import { units } from '../sales/forms';
import { adjust, adjustment } from './adjust';
import { keepOnShelf, moveUnits, type Occasion, receive } from './booking';
import { findMistakes } from './mistakes';
import { batchForm, receiveBatch, someUnits } from './receipts';
import { batchRecord, history } from './records';
import { inventoryOf, movementsOf, shelfOf } from './stock';

/**
 * Names just the fields that the two helpers below read, so a transfer, whose path has neither
 * store nor variant, can pass a call with its own.
 */
type StockCall = Pick<
  Call<'/stores/:storeId/:variantId/', unknown, 'member'>,
  'data' | 'store' | 'variant' | 'user' | 'now'
>;

/** The user, time and place of a stock change. Refuses archived variants. */
function occasionOf({ data, store, variant, user, now }: StockCall, reason_code = '', note = ''): Occasion {
  // An archived product blocks its variants too, even those that are not archived themselves.
  if (variant.archived_at || productOf(data, variant).archived_at) {
    throw refusal(400, 'This variant is in the archives. Restore it first.');
  }
  return { store: store.id, variant: variant.id, user: user.id, created_at: now, reason_code, note };
}

/**
 * A store can switch this log off; the stock change itself is booked before this runs and stays
 * either way. The title follows the text directly, so the text has to end in a word that leads to
 * it, as in "Received 20 of".
 */
function logStock(call: Parameters<typeof logActivity>[0] & StockCall, what: string): void {
  if (!call.store.settings.track_inventory_adjustments) return;
  const { title } = names(productOf(call.data, call.variant), call.variant);
  logActivity(call, 'update', `${what} ${title}`, call.store.id);
}

export const inventory: Feature = {
  collections: { shelves: 50_001, batches: 400_001, movements: 1_000_001 },
  findMistakes,
  ids: { batch: { of: 'batches', store: ({ store }) => store } },
  routes: [
    get('/stores/:storeId/inventory/low-stock/', { access: 'inventory.view' }, ({ data, store }) =>
      lowStock(data, [store.id]).map((stocked) => lowStockRecord(data, stocked)),
    ),

    get(
      '/stores/:storeId/inventory/variants/:variantId/',
      { access: ['inventory.view', 'sale.create'] },
      ({ data, store, variant }) => inventoryOf(data, store.id, variant.id),
    ),

    get(
      '/stores/:storeId/inventory/variants/:variantId/history/',
      { access: 'inventory.view' },
      ({ data, store, variant, url }) =>
        page(url, history(movementsOf(data, store.id, variant.id)), (movement) => movement),
    ),

    get(
      '/products/:productId/variants/:variantId/batches/',
      { access: 'inventory.view' },
      ({ data, organization, store, variant, now, url }) => {
        // Expiry is judged by the calendar day in the organization's time zone, so the same moment
        // can fall on different days for two organizations.
        const today = dayIn(organization.timezone, now);
        const batches = data.batches.where('variant', variant.id).filter((batch) => batch.store === store.id);
        return page(url, newestFirst(batches), (batch) => batchRecord(data, batch, today));
      },
    ),

    get(
      '/products/:productId/variants/:variantId/batches/:batchId/',
      { access: 'inventory.view' },
      ({ data, organization, batch, now }) => batchRecord(data, batch, dayIn(organization.timezone, now)),
    ),

    post(
      '/products/:productId/variants/:variantId/inventory/restock/',
      { access: 'inventory.adjust', body: { kind: 'json', schema: batchForm }, idempotent: true },
      (call) => {
        // The note stays empty here because receiveBatch puts in the one from the body.
        const occasion = occasionOf(call, call.body.reason_code);
        receiveBatch(call.data, occasion, call.body);
        logStock(call, `Received ${call.body.quantity} of`);
      },
    ),

    post(
      '/stores/:storeId/inventory/variants/:variantId/adjust/',
      { access: 'inventory.adjust', body: adjustment, idempotent: true },
      (call) => {
        const { reason_code, reason_text, note } = call.body;
        // Joins just the texts that are there: "Broken" and "top shelf" become "Broken: top
        // shelf", one alone gets no colon, and none gives an empty note.
        adjust(call.data, occasionOf(call, reason_code, [reason_text, note].filter(Boolean).join(': ')), call.body);
        logStock(call, 'Adjusted the stock of');
      },
    ),

    post(
      '/stores/:storeId/inventory/variants/:variantId/restore/',
      {
        access: 'inventory.adjust',
        body: json({
          pool: z.enum(['damaged', 'lost']),
          quantity: someUnits,
          condition: z.enum(['new', 'used']),
          note: z.string().optional(),
          price: z.number().min(0).optional(),
        }),
        idempotent: true,
      },
      (call) => {
        const { data, standing, variant, body } = call;
        const { pool, quantity, condition, price } = body;
        const occasion = occasionOf(call, '', body.note);
        // Units restored as new go back to the same variant, with one booking. Used units leave
        // the pool of this variant and come in as a batch of a copied variant with its own price,
        // which takes two bookings.
        if (condition === 'new') {
          moveUnits(data, occasion, pool === 'damaged' ? 'repaired' : 'found', quantity);
        } else {
          // This check and the next come before the first booking, so a refused request changes no
          // stock. The comparison with undefined lets a price of 0 through, and a price sent along
          // with condition "new" is ignored.
          if (price === undefined) throw invalid({ price: 'Set a price for the used variant.' });
          if (!grants(standing, 'store.manage')) {
            throw refusal(403, 'The price of used goods needs a manager’s approval. Ask a manager to restore these.');
          }
          // The "as used" events lower the damaged or lost count without raising the units on hand
          // of this variant; otherwise the units would count twice, here and under the copy.
          moveUnits(data, occasion, pool === 'damaged' ? 'repaired_as_used' : 'found_as_used', quantity);
          // The cost is capped at the new price, so the copy does not start out at a loss: with a
          // cost of 9000 and a price of 4000 it becomes 4000, while at a price of 12000 it stays
          // 9000.
          const used = copyVariant(data, productOf(data, variant), variant, {
            condition,
            price: { cost: Math.min(variant.price.cost, price), initial: price, final: price },
          });
          const { cost } = used.price;
          // The spread keeps store, user, time and note and swaps only the variant.
          receive(data, { ...occasion, variant: used.id }, quantity, { source_type: 'adjustment', cost_price: cost });
        }
        logStock(call, `Restored ${quantity} of`);
      },
    ),

    patch(
      '/stores/:storeId/inventory/variants/:variantId/threshold/',
      { access: 'inventory.adjust', body: json({ low_stock_threshold: units }) },
      (call) => {
        const { data, store, variant, body } = call;
        const shelf = shelfOf(data, store.id, variant.id);
        // A store that does not stock the variant yet gets a shelf for it with this threshold. On
        // an existing shelf the threshold is replaced.
        if (shelf) data.shelves.update(shelf.id, body);
        else keepOnShelf(data, store.id, variant.id, body.low_stock_threshold);
        logStock(call, 'Changed the low-stock threshold of');
      },
    ),

    post(
      '/organizations/:organizationId/inventory/transfers/',
      {
        access: 'inventory.adjust',
        body: json({
          variant_id: z.number(),
          from_store_id: z.number(),
          to_store_id: z.number(),
          quantity: someUnits,
          note: z.string().optional(),
        }),
        idempotent: true,
      },
      (call) => {
        const { data, standing, body } = call;
        // A store outside the user's own gives undefined just like one that does not exist, so the
        // answer does not tell the two apart.
        const open = (id: number) => (standing.stores.includes(id) ? data.stores.get(id) : undefined);
        const [store, target] = [open(body.from_store_id), open(body.to_store_id)];
        if (!store) throw invalid({ from_store_id: 'You do not work in this store.' });
        // Compares rows, not ids, which relies on the collection returning the same object for the
        // same id.
        if (!target || target === store) throw invalid({ to_store_id: 'Select a destination store.' });
        const variant = data.variants.get(body.variant_id);
        // A variant that exists but has no shelf in the sending store is answered as not found.
        if (!variant || !shelfOf(data, store.id, variant.id)) throw refusal(404, 'Variant not found.');

        const here = { ...call, store, variant };
        // Returns the batches that the units came from, with the number taken from each. If 4
        // units come as 3 and 1 from two batches, the loop below receives two batches in the
        // target store, so each part keeps its own batch number, cost and dates.
        const sent = moveUnits(data, occasionOf(here, '', body.note), 'transferred', body.quantity);
        for (const { batch, units: moved } of sent) {
          const { batch_number, cost_price, mfg_date, expiry_date } = batch;
          // Only store and reason differ from the sending side; user, variant and time are the
          // same on both.
          const there = occasionOf({ ...here, store: target }, 'transfer_in', body.note);
          receive(data, there, moved, { source_type: 'transfer', batch_number, cost_price, mfg_date, expiry_date });
        }
        // Logged for the sending store alone, and subject to that store's setting.
        logStock(here, `Sent ${body.quantity} to ${target.name} of`);
      },
    ),
  ],
};
