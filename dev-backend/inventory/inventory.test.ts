/** @jest-environment node */
import type { InventoryRow } from '@/records/variant';
import { createBackend } from '../backend';
import { signedIn } from '../testing';

const backend = createBackend();
beforeEach(() => backend.reset());
// Runs after every test, so a test whose own expectations hold still fails if it left negative
// stock or a movement that fits no batch.
afterEach(() => expect(backend.findMistakes()).toEqual([]));

const variant = 30_001;
const inventory = `/stores/101/inventory/variants/${variant}/`;
const transfers = '/organizations/11/inventory/transfers/';
const restock = `/products/20001/variants/${variant}/inventory/restock/`;
const transfer = { variant_id: variant, from_store_id: 101, to_store_id: 102, quantity: 1 };
const receipt = { batch_number: 'LOT-7', quantity: 20, cost_price: 9_000, reason_code: 'restocked', note: '' };
/**
 * A function, because each booking needs a fresh key: a repeated key is answered but not booked
 * again.
 */
const newKey = () => ({ 'Idempotency-Key': crypto.randomUUID() });

test('every kind of stock change is in the books', async () => {
  const { call } = signedIn(backend, 'manager', 11);
  const send = async (path: string, body: object) => (await call('POST', path, body, newKey())).status;
  const read = async (): Promise<InventoryRow> => (await call('GET', inventory)).body;
  const before = await read();

  expect(await send(restock, receipt)).toBe(204);
  // The restock answers 204 and so returns no id; the batch just received is the last row.
  const batch_id = backend.data.batches.all().at(-1)?.id;
  const adjust = (body: object) => send(`${inventory}adjust/`, { batch_id, ...body });
  // The elements are awaited one after the other, and the order matters: both restores need the
  // damaged units that the first adjustment made.
  expect([
    await adjust({ reason_code: 'damaged', mode: 'delta', quantity: 3, repairable: true }),
    await adjust({ reason_code: 'lost', mode: 'delta', quantity: 2 }),
    await adjust({ reason_code: 'staff_use', mode: 'delta', quantity: 1 }),
    await send(`${inventory}restore/`, { pool: 'damaged', quantity: 1, condition: 'new' }),
    await send(`${inventory}restore/`, { pool: 'damaged', quantity: 1, condition: 'used', price: 4_000 }),
    await send(transfers, { ...transfer, quantity: 4 }),
  ]).toEqual(Array(6).fill(204));
  // Only the unit restored as new comes back to this variant. The used one goes to a copy, so it
  // lowers the damaged count, 3 - 1 - 1 = 1, but adds nothing here.
  const quantity = before.quantity + 20 - 3 - 2 - 1 + 1 - 4;
  expect(await read()).toMatchObject({ quantity, damaged_qty: before.damaged_qty + 1, lost_qty: before.lost_qty + 2 });
  // Expecting exactly 4 presumes that the second store starts without units of this variant.
  expect((await call('GET', `/stores/102/inventory/variants/${variant}/`)).body.quantity).toBe(4);

  // In mode "set" the number is the count to end up with, not a difference.
  await adjust({ reason_code: 'recount', mode: 'set', set_to: quantity + 5 });
  expect((await read()).quantity).toBe(quantity + 5);
});

test('a transfer is booked once per key, of units that are there, by users with the right', async () => {
  const { call } = signedIn(backend, 'manager', 11);
  const { available_qty } = (await call('GET', inventory)).body;
  const key = newKey();
  for (const _ of [1, 2]) expect((await call('POST', transfers, transfer, key)).status).toBe(204);
  expect((await call('GET', inventory)).body.available_qty).toBe(available_qty - 1);
  // One unit too many, since available_qty was read before the transfer above took one.
  expect((await call('POST', transfers, { ...transfer, quantity: available_qty }, newKey())).status).toBe(400);
  expect((await signedIn(backend, 'cashier', 11).call('POST', transfers, transfer, newKey())).status).toBe(403);
});

test('only users who may set prices set them', async () => {
  const { data } = backend;
  // This is the live row, not a copy, so the expectations below see a new price only once the
  // backend has applied it.
  const kept = data.variants.get(data.shelves.where('store', 102)[0]?.variant);
  const price = { cost: 1, initial: 3, final: 2 };
  const setPrice = async (name: string) =>
    (
      await signedIn(backend, name, 11).call('POST', `/products/${kept?.product}/variants/${kept?.id}/price/`, {
        price,
      })
    ).body.price_update_status;
  // The storekeeper's price waits for approval and leaves the row alone, while the manager's
  // applies at once and reports no status.
  expect(await setPrice('storekeeper')).toBe('pending_approval');
  expect(kept?.price).not.toEqual(price);
  expect(await setPrice('manager')).toBeUndefined();
  expect(kept?.price).toEqual(price);
});
