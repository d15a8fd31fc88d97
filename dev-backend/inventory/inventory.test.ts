/** @jest-environment node */
import type { InventoryRow } from '@/records/variant';
import { createBackend } from '../backend';
import { multipart, signedIn } from '../testing';
import { move } from './booking';

const backend = createBackend();
beforeEach(() => backend.reset());

const [mainStore, annex] = [101, 102];
const [product, variant] = [20_001, 30_001];
const inventory = `/stores/${mainStore}/inventory/variants/${variant}/`;
const batches = `/products/${product}/variants/${variant}/batches/`;

let keys = 0;
const key = () => {
  keys += 1;
  return { 'Idempotency-Key': `inv_${keys}` };
};

test('after every kind of stock change the books balance and all pages agree', async () => {
  const manager = signedIn(backend, 'manager', 11);
  const read = async (path: string) => (await manager.call('GET', path)).body;
  const send = async (path: string, body: object) => (await manager.call('POST', path, body, key())).status;
  const before: InventoryRow = await read(inventory);

  const receipt = { batch_number: 'LOT-7', quantity: 20, cost_price: 9_000, reason_code: 'restocked', note: '' };
  await send(`/products/${product}/variants/${variant}/inventory/restock/`, receipt);
  const [lot] = (await read(batches)).results;
  expect(lot).toMatchObject({ batch_number: 'LOT-7', quantity: 20, available_qty: 20 });
  const adjust = (body: object) => send(`${inventory}adjust/`, { batch_id: lot.id, ...body });
  const statuses = [
    await adjust({ reason_code: 'damaged', mode: 'delta', quantity: 3, repairable: true }),
    await adjust({ reason_code: 'lost', mode: 'delta', quantity: 2 }),
    await adjust({ reason_code: 'staff_use', mode: 'delta', quantity: 1 }),
    await send(`${inventory}restore/`, { pool: 'damaged', quantity: 1, condition: 'new' }),
    await send(`${inventory}restore/`, { pool: 'damaged', quantity: 1, condition: 'used', price: 4_000 }),
    await send('/organizations/11/inventory/transfers/', {
      variant_id: variant,
      from_store_id: mainStore,
      to_store_id: annex,
      quantity: 4,
    }),
  ];
  expect(statuses).toEqual(Array(6).fill(204));

  // Six left the batch, and one was mended and is back.
  expect(await read(`${batches}${lot.id}/`)).toMatchObject({ quantity: 20, available_qty: 15, issued_qty: 5 });

  const after: InventoryRow = await read(inventory);
  const on_hand = before.quantity + 20 - 3 - 2 - 1 + 1 - 4;
  expect(after).toMatchObject({ quantity: on_hand, damaged_qty: 1, lost_qty: 2 });
  expect((await read(`/stores/${annex}/variants/${variant}/pos-detail/`)).available_qty).toBe(4);

  const pages = [
    (await read(`/stores/${mainStore}/variants/${variant}/store-detail/`)).inventory_stock,
    (await read(`/stores/${mainStore}/variants/${variant}/pos-detail/`)).inventory_stock,
    (await read(`/products/${product}/variants/`))[0].inventory_stock,
    (await read(`/stores/${mainStore}/products/${product}/details/`)).variants[0].inventory_stock,
  ];
  expect(pages).toEqual(pages.map(() => after));
  const history = (await read(`${inventory}history/?limit=500`)).results;
  expect(history[0]).toMatchObject({ on_hand_after: on_hand, available_after: after.available_qty, damaged_after: 1 });
  const left = (await read(`${batches}?limit=500`)).results.map(
    (batch: { available_qty: number }) => batch.available_qty,
  );
  expect(left.reduce((sum: number, units: number) => sum + units, 0)).toBe(after.available_qty);

  const recount = { reason_code: 'recount', mode: 'set', set_to: on_hand + 5 };
  expect(await adjust(recount)).toBe(204);
  expect((await read(inventory)).quantity).toBe(on_hand + 5);

  // The call names no store: the units go where their receiver works.
  await manager.call('POST', '/users/set_current_store/', multipart({ store_id: String(annex) }));
  await send(`/products/${product}/variants/${variant}/inventory/restock/`, { ...receipt, batch_number: 'LOT-8' });
  expect((await read(`/stores/${annex}/inventory/variants/${variant}/`)).quantity).toBe(24);
  expect((await read(inventory)).quantity).toBe(on_hand + 5);
  expect(backend.findMistakes()).toEqual([]);
});

test('lost units that a count finds leave the lost pool', async () => {
  const manager = signedIn(backend, 'manager', 11);
  const read = async (): Promise<InventoryRow> => (await manager.call('GET', inventory)).body;
  const { quantity, lost_qty } = await read();
  const batch_id = (await manager.call('GET', `${batches}?limit=500`)).body.results.find(
    ({ available_qty }: { available_qty: number }) => available_qty >= 3,
  )?.id;
  const adjust = (body: object) => manager.call('POST', `${inventory}adjust/`, { batch_id, ...body }, key());
  await adjust({ reason_code: 'lost', mode: 'delta', quantity: 3 });
  await adjust({ reason_code: 'recount', mode: 'set', set_to: quantity - 1 });
  expect(await read()).toMatchObject({ quantity: quantity - 1, lost_qty: lost_qty + 1 });
  await adjust({ reason_code: 'recount', mode: 'set', set_to: quantity + lost_qty + 4 });
  expect(await read()).toMatchObject({ quantity: quantity + lost_qty + 4, lost_qty: 0 });
  expect(backend.findMistakes()).toEqual([]);
});

test('a count takes missing units from the other batches too, but no reserved ones', async () => {
  const { data } = backend;
  const manager = signedIn(backend, 'manager', 11);
  const read = async (): Promise<InventoryRow> => (await manager.call('GET', inventory)).body;
  const receipt = { batch_number: 'LOT-9', quantity: 1, cost_price: 9_000, reason_code: 'restocked', note: '' };
  await manager.call('POST', `/products/${product}/variants/${variant}/inventory/restock/`, receipt, key());
  const lot = data.batches.all().at(-1);
  const recount = (set_to: number) =>
    manager.call(
      'POST',
      `${inventory}adjust/`,
      { batch_id: lot?.id, reason_code: 'recount', mode: 'set', set_to },
      key(),
    );
  const sale_item = data.movements.find((movement) => movement.sale_item !== null)?.sale_item ?? 0;
  const occasion = { store: mainStore, variant, user: null, created_at: '2027-01-01T00:00:00Z', reason_code: 'sale' };
  const { reserved_qty } = await read();
  move(data, { ...occasion, sale_item }, 'sale_reserved', 2);
  const { status, body } = await recount(reserved_qty + 1);
  expect([status, body]).toEqual([
    400,
    { set_to: [expect.stringMatching(`^Customers have reserved ${reserved_qty + 2} `)] },
  ]);
  expect((await recount(reserved_qty + 2)).status).toBe(204);
  expect(await read()).toMatchObject({ quantity: reserved_qty + 2, available_qty: 0 });
});

test('a batch expires on its expiry date in the business’s time zone', async () => {
  // Half past midnight in Lagos.
  const { data, ...rest } = createBackend({ clock: () => Date.parse('2027-01-09T23:30:00Z') });
  const [batch] = data.batches.where('variant', variant);
  const read = async () =>
    (await signedIn({ data, ...rest }, 'manager', 11).call('GET', `${batches}${batch?.id}/`)).body.is_expired;
  const isExpired = [];
  for (const expiry_date of ['2027-01-10', '2027-01-11']) {
    data.batches.update(batch?.id ?? 0, { expiry_date });
    isExpired.push(await read());
  }
  expect(isExpired).toEqual([true, false]);
});

test('a store that got one variant from another store can receive the others, but no archived ones', async () => {
  const { data } = backend;
  const [, medium] = data.variants.where('product', product);
  data.shelves.insert({ variant, store: annex, low_stock_threshold: 0, backorder_allowed: false });
  const storekeeper = signedIn(backend, 'manager', 11);
  await storekeeper.call('POST', '/users/set_current_store/', multipart({ store_id: String(annex) }));
  const there = `/stores/${annex}/variants/${medium?.id}`;
  expect((await storekeeper.call('GET', `${there}/store-detail/`)).body.quantity).toBe(0);
  expect((await storekeeper.call('GET', `${there}/pos-detail/`)).status).toBe(404);

  const restock = `/products/${product}/variants/${medium?.id}/inventory/restock/`;
  const receipt = { batch_number: '', quantity: 3, cost_price: 9_000, reason_code: 'restocked', note: '' };
  await storekeeper.call('POST', restock, receipt, key());
  data.variants.update(medium?.id ?? 0, { archived_at: '2027-01-01T00:00:00.000Z' });
  expect((await storekeeper.call('POST', restock, receipt, key())).status).toBe(400);
  expect((await storekeeper.call('GET', `${there}/store-detail/`)).body.quantity).toBe(3);
});

test('a missing movement is reported as a mistake in the books', () => {
  const sold = backend.data.movements.find((movement) => movement.sale_item !== null);
  backend.data.movements.remove(sold?.id ?? 0);
  expect(backend.findMistakes()).toEqual([expect.stringContaining('left the shelf')]);
});

test('stock calls with too many units, a wrong place or a repeated key change nothing', async () => {
  const manager = signedIn(backend, 'manager', 11);
  const { available_qty } = (await manager.call('GET', inventory)).body;
  const strange = backend.data.batches.find((batch) => batch.variant !== variant)?.id;
  const move = { variant_id: variant, from_store_id: mainStore, to_store_id: annex };
  const transfers = '/organizations/11/inventory/transfers/';
  const refused = [
    await manager.call('POST', transfers, { ...move, quantity: available_qty + 1 }, key()),
    await manager.call('POST', transfers, { ...move, quantity: 1, to_store_id: 103 }, key()),
    await manager.call('POST', transfers, { ...move, quantity: 1 }),
    await manager.call('POST', transfers, { ...move, quantity: 0.5 }, key()),
    await manager.call(
      'POST',
      `${inventory}adjust/`,
      { reason_code: 'lost', mode: 'delta', quantity: 1, batch_id: strange },
      key(),
    ),
    await manager.call('POST', `${inventory}restore/`, { pool: 'lost', quantity: 1, condition: 'new' }, key()),
  ];
  expect(refused.map(({ status }) => status)).toEqual([400, 400, 400, 400, 400, 400]);
  expect(refused[0]?.body.detail).toBe(`Only ${available_qty} units are available.`);
  const cashier = signedIn(backend, 'cashier', 11);
  expect((await cashier.call('POST', transfers, { ...move, quantity: 1 }, key())).status).toBe(403);

  const once = key();
  await manager.call('POST', transfers, { ...move, quantity: 1 }, once);
  await manager.call('POST', transfers, { ...move, quantity: 1 }, once);
  expect((await manager.call('GET', inventory)).body.available_qty).toBe(available_qty - 1);
});

test('without the right to set prices, units are restored as new only', async () => {
  const { data } = backend;
  const kept = data.shelves.where('store', annex).find((shelf) => data.batches.where('variant', shelf.variant).length);
  const there = `/stores/${annex}/inventory/variants/${kept?.variant}/`;
  const storekeeper = signedIn(backend, 'storekeeper', 11);
  const send = (path: string, body: object) => storekeeper.call('POST', `${there}${path}/`, body, key());
  const damage = { reason_code: 'damaged', mode: 'delta', quantity: 2, repairable: true };
  const [batch] = data.batches.where('variant', kept?.variant ?? 0).filter(({ store }) => store === annex);
  expect((await send('adjust', { ...damage, batch_id: batch?.id })).status).toBe(204);
  const count = data.variants.all().length;
  const restored = { pool: 'damaged', quantity: 1 };
  expect((await send('restore', { ...restored, condition: 'used', price: 100 })).status).toBe(403);
  expect(data.variants.all()).toHaveLength(count);
  expect((await send('restore', { ...restored, condition: 'new' })).status).toBe(204);
  expect((await storekeeper.call('GET', there)).body.damaged_qty).toBe(1);
});

test('a delivery changes the cost of its variant, unless it was set since', async () => {
  const manager = signedIn(backend, 'manager', 11);
  const costs = () => backend.data.variants.get(variant)?.price.cost;
  const receive = (cost_price: number) => {
    const receipt = { batch_number: '', quantity: 3, cost_price, reason_code: 'restocked', note: '' };
    return manager.call('POST', `/products/${product}/variants/${variant}/inventory/restock/`, receipt, key());
  };
  await receive(24_000);
  expect(costs()).toBe(24_000);
  const price = { cost: 26_000, final: 40_000, initial: 42_000 };
  backend.data.variants.update(variant, { price });
  await receive(24_000);
  expect(costs()).toBe(26_000);
  // Older goods that come back from another store are no delivery.
  const transfer = { variant_id: variant, quantity: 1 };
  const send = (from_store_id: number, to_store_id: number) =>
    manager.call('POST', '/organizations/11/inventory/transfers/', { ...transfer, from_store_id, to_store_id }, key());
  await send(101, 102);
  await receive(24_000);
  expect(costs()).toBe(26_000);
});

test('without the right to set prices, a delivery at a new cost asks the managers', async () => {
  const { data } = backend;
  const kept = data.variants.get(data.shelves.where('store', annex)[0]?.variant);
  const cost = kept?.price.cost ?? 0;
  const receipt = { batch_number: '', quantity: 3, cost_price: cost / 10, reason_code: 'restocked', note: '' };
  const path = `/products/${kept?.product}/variants/${kept?.id}/inventory/restock/`;
  const asked = () => data.notifications.filter(({ body }) => `${body}`.includes('asks for: cost price')).length;
  const before = asked();
  expect((await signedIn(backend, 'storekeeper', 11).call('POST', path, receipt, key())).status).toBe(204);
  expect(data.batches.where('variant', kept?.id ?? 0).at(-1)?.cost_price).toBe(cost / 10);
  expect(kept?.price.cost).toBe(cost);
  expect(asked()).toBeGreaterThan(before);
});
