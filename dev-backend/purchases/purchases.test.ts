/** @jest-environment node */
import type { PurchaseOrder, PurchaseOrderLine } from '@/records/purchase-order';
import type { SupplierCatalogItem } from '@/records/supplier';
import { createBackend } from '../backend';
import { cancelOrders, signedIn } from '../testing';

const backend = createBackend();
const { data } = backend;

const idOf = (name: string) => data.organizations.find((row) => row.name === name)?.id ?? 0;
const [store, acme, balogun] = [101, idOf('Acme Stores'), idOf('Balogun Wholesale')];
const here = `/organizations/${acme}`;
const there = `/organizations/${balogun}`;

let owner: ReturnType<typeof signedIn>;
let supplier: ReturnType<typeof signedIn>;

beforeEach(() => {
  backend.reset();
  owner = signedIn(backend, 'owner', acme);
  supplier = signedIn(backend, 'supplier', balogun);
});
afterEach(() => expect(backend.findMistakes()).toEqual([]));

async function offered(title: string): Promise<SupplierCatalogItem> {
  const { body } = await owner.call('GET', `${here}/suppliers/${balogun}/catalog/`);
  return body.find((item: SupplierCatalogItem) => item.product_title === title);
}

async function place(items: [SupplierCatalogItem, number][]) {
  return owner.call('POST', `${here}/purchase-orders/`, {
    store_id: store,
    supplier_organization_id: balogun,
    items: items.map(([{ id }, quantity]) => ({ catalog_item_id: id, quantity })),
  });
}

const connection = () => data.relationships.find((row) => row.buyer === acme && row.supplier === balogun);
const read = async (id: number): Promise<PurchaseOrder> =>
  (await owner.call('GET', `${here}/purchase-orders/${id}/`)).body;
const moveTo = async (who: typeof owner, id: number, status: string) => {
  const organization = who === owner ? here : there;
  return (await who.call('POST', `${organization}/purchase-orders/${id}/status/`, { status })).status;
};
const stockOf = async (variant: unknown): Promise<number> =>
  (await owner.call('GET', `/stores/${store}/inventory/variants/${variant}/`)).body.quantity;

test('imported and ordered goods are added to the buyer’s stock once', async () => {
  const [stove, pots] = [await offered('Charcoal stove'), await offered('Aluminium pot set')];
  const { id }: PurchaseOrder = (
    await place([
      [pots, 5],
      [await offered('Melamine plate'), 24],
    ])
  ).body;
  expect(stove).toBeUndefined();

  // A draft is none of the supplier's business, and each side has steps of its own.
  expect((await supplier.call('GET', `${there}/purchase-orders/${id}/`)).status).toBe(404);
  expect(await moveTo(owner, id, 'approved')).toBe(403);
  expect(await moveTo(owner, id, 'submitted')).toBe(204);
  expect(await moveTo(supplier, id, 'preparing')).toBe(400);
  expect(await moveTo(supplier, id, 'approved')).toBe(204);
  expect(await moveTo(supplier, id, 'approved')).toBe(204);
  expect(await moveTo(owner, id, 'cancelled')).toBe(400);

  const shipment = { status: 'in_transit', tracking_number: `TRK-${id}` };
  expect((await supplier.call('POST', `${there}/purchase-orders/${id}/shipments/`, shipment)).body).toEqual(shipment);
  const invoices = `${there}/purchase-orders/${id}/invoices/`;
  const invoice = (await supplier.call('POST', invoices, {})).body;
  expect(invoice).toMatchObject({ status: 'open', amount: '130300.00' });
  expect((await supplier.call('POST', invoices, {})).body).toEqual(invoice);

  const line = async (): Promise<PurchaseOrderLine> => (await read(id)).items?.[0] as PurchaseOrderLine;
  const { id: item_id, retailer_variant } = await line();
  const receive = (quantity: number, idempotency_key: string, ...more: object[]) =>
    owner.call('POST', `${here}/purchase-orders/${id}/receive/`, {
      receipts: [{ item_id, quantity, idempotency_key }, ...more],
    });
  expect(retailer_variant).toBeNull();
  expect((await receive(5, 'a')).status).toBe(400);

  const importing = { store_id: store, catalog_item_ids: [pots.id], markup_percent: 12.5 };
  const products = data.products.all().length;
  await owner.call('POST', `${here}/catalog/import/`, importing);
  // An import with a known item is refused as a whole.
  const others = data.catalogItems.where('organization', balogun).filter(({ id }) => id !== pots.id);
  const more = others.find(({ id }) => !data.catalogImports.where('catalogItem', id).length);
  const again = { ...importing, catalog_item_ids: [pots.id, more?.id], markup_percent: 50 };
  expect((await owner.call('POST', `${here}/catalog/import/`, again)).body).toEqual({
    detail: 'Main has this already: Aluminium pot set. Leave it out, and change its price there.',
  });
  expect(data.products.all()).toHaveLength(products + 1);
  // Without stock, the product can be deleted and imported again.
  const copy = data.variants.get((await line()).retailer_variant);
  const deletion = `/stores/${store}/products/${copy?.product}/hard-delete/`;
  expect((await owner.call('POST', deletion)).status).toBe(204);
  expect((await line()).retailer_variant).toBeNull();
  await owner.call('POST', `${here}/catalog/import/`, importing);
  const variant = (await line()).retailer_variant;
  expect(data.variants.get(variant)?.price).toEqual({ cost: 21_500, initial: 24_187.5, final: 24_187.5 });

  // With a line that can't be booked, none is.
  const plates = (await read(id)).items?.[1]?.id;
  expect((await receive(3, 'b', { item_id: plates, quantity: 1, idempotency_key: 'c' })).status).toBe(400);
  expect(await stockOf(variant)).toBe(0);

  expect((await receive(3, 'd')).status).toBe(204);
  expect((await receive(3, 'd')).status).toBe(204);
  expect(await receive(2, 'd')).toMatchObject({ status: 409, body: { code: 'IDEMPOTENCY_CONFLICT' } });
  expect((await receive(3, 'e')).status).toBe(400);
  expect((await receive(2, 'f')).status).toBe(204);
  expect((await receive(1, 'h')).body.detail).toMatch(/^All of Aluminium pot set .*has been received\.$/);
  expect(await stockOf(variant)).toBe(5);

  await moveTo(supplier, id, 'delivered');
  expect(await moveTo(owner, id, 'completed')).toBe(204);
  // A late retry of a booked receipt still succeeds.
  expect((await receive(2, 'f')).status).toBe(204);
  expect(await line()).toMatchObject({ quantity: 5, quantity_received: 5 });
});

test.each([
  ['cancelled', 0, { status: 'cancelled' }, 400],
  ['completed', 0, { status: 'cancelled' }, 400],
  ['completed', 3, { status: 'open', amount: '10200.00' }, 204],
] as const)(
  'of an order that is %s with %i basins received, an invoice claims no more',
  async (end, units, bill, paid) => {
    const { id } = (await place([[await offered('Enamel basin'), 30]])).body;
    await moveTo(owner, id, 'submitted');
    await moveTo(supplier, id, 'approved');
    const invoices = `${there}/purchase-orders/${id}/invoices/`;
    const invoice = (await supplier.call('POST', invoices, {})).body;
    expect(invoice).toMatchObject({ status: 'open', amount: '102000.00' });
    if (end === 'cancelled') await moveTo(supplier, id, end);
    else {
      for (const status of ['preparing', 'dispatched', 'delivered']) await moveTo(supplier, id, status);
      const receipts = [{ item_id: (await read(id)).items?.[0]?.id, quantity: units, idempotency_key: 'i' }];
      if (units) await owner.call('POST', `${here}/purchase-orders/${id}/receive/`, { receipts });
      await moveTo(owner, id, end);
    }
    const now = (await supplier.call('POST', invoices, {})).body;
    expect(now).toEqual({ ...invoice, ...bill });
    const payment = { amount: Number(now.amount) };
    expect((await owner.call('POST', `${here}/invoices/${invoice.id}/payments/`, payment)).status).toBe(paid);
  },
);

test('a buyer can still import an ordered item that is no longer offered', async () => {
  const order = data.purchaseOrders.find(({ status, store: to }) => status === 'dispatched' && to === store);
  const line = data.purchaseOrderLines
    .where('order', order?.id ?? 0)
    .find(({ catalogItem }) => !data.catalogImports.where('catalogItem', catalogItem).length);
  const item = data.catalogItems.get(line?.catalogItem);
  const original = data.products.get(data.variants.get(item?.variant)?.product);
  if (!line || !item || !original) throw new Error('Everything was imported');
  data.products.update(original.id, { archived_at: new Date().toISOString() });

  const wanted = await offered(original.title);
  expect(wanted.is_published).toBe(false);
  expect((await place([[wanted, 24]])).status).toBe(400);
  const importing = { store_id: store, catalog_item_ids: [item.id], markup_percent: 20 };
  expect((await owner.call('POST', `${here}/catalog/import/`, importing)).status).toBe(204);
  const receipts = [{ item_id: line.id, quantity: line.quantity, idempotency_key: 'w' }];
  expect((await owner.call('POST', `${here}/purchase-orders/${line.order}/receive/`, { receipts })).status).toBe(204);

  for (const { order } of data.purchaseOrderLines.where('catalogItem', item.id)) {
    data.purchaseOrders.update(order, { status: 'completed' });
  }
  expect(await offered(original.title)).toBeUndefined();
});

test.each([
  ['has closed its business', 'DELETE', () => `${there}/`],
  ['has closed its store', 'DELETE', () => `/stores/${data.stores.where('organization', balogun)[0]?.id}/`],
  ['has blocked who ordered them', 'POST', () => `${there}/relationships/${connection()?.id}/block/`],
])('goods on their way still come in once their supplier %s', async (_, method, path) => {
  const orders = data.purchaseOrders.where('buyer', acme).filter((order) => order.store === store);
  const [sent] = orders.filter(({ status }) => status === 'dispatched');
  jest.spyOn(backend.signInService, 'verifyToken').mockReturnValue({ email: supplier.user.email } as never);
  const named = { 'X-Org-Delete-Confirmation': 'Balogun Wholesale' };
  expect((await supplier.call(method, path(), undefined, named)).status).toBe(204);

  const { items = [] } = await read(sent?.id ?? 0);
  const catalogue: SupplierCatalogItem[] = (await owner.call('GET', `${here}/suppliers/${balogun}/catalog/`)).body;
  const missing = items.filter(({ retailer_variant }) => !retailer_variant).map(({ title }) => title);
  expect(missing).toContain('Aluminium pot set');
  const catalog_item_ids = catalogue
    .filter((item) => missing.includes(`${item.product_title} ${item.variant_label}`.trim()))
    .map(({ id }) => id);
  const importing = { store_id: store, catalog_item_ids, markup_percent: 20 };
  expect((await owner.call('POST', `${here}/catalog/import/`, importing)).status).toBe(204);
  const receipts = items.map(({ id, quantity }) => ({ item_id: id, quantity, idempotency_key: `s${id}` }));
  expect((await owner.call('POST', `${here}/purchase-orders/${sent?.id}/receive/`, { receipts })).status).toBe(204);

  if (data.organizations.get(balogun)) return;
  expect(await moveTo(owner, sent?.id ?? 0, 'completed')).toBe(204);
  expect(new Set(orders.map(({ status }) => status))).toEqual(new Set(['completed', 'delivered', 'cancelled']));
  expect(data.notifications.where('user', owner.user.id).at(-1)?.title).toMatch(/is cancelled$/);
});

test('an order needs the minimum quantity, a connection and one currency', async () => {
  const plates = await offered('Melamine plate');
  expect((await place([[plates, 23]])).body).toEqual({
    items: ['The least you can order of Melamine plate White is 24.'],
  });

  const relationship = connection();
  if (!relationship) throw new Error('Nobody trades');
  data.relationships.update(relationship.id, { status: 'blocked' });
  expect((await place([[plates, 24]])).status).toBe(400);
  const shown: SupplierCatalogItem[] = (await owner.call('GET', `${here}/suppliers/${balogun}/catalog/`)).body;
  expect(shown.filter(({ is_published }) => is_published)).toEqual([]);

  data.relationships.update(relationship.id, { status: 'accepted' });
  data.organizations.update(balogun, { currency: 'USD' });
  expect((await place([[plates, 24]])).body.detail).toBe('Balogun Wholesale sells in USD, and you buy in NGN.');
  data.organizations.update(balogun, { currency: 'NGN' });
});

test('received goods become an expense if the business has set that, and the supplier is notified', async () => {
  const settings = data.organizations.get(acme)?.settings;
  Object.assign(settings ?? {}, { auto_record_inventory_expenses: true });
  const orders: PurchaseOrder[] = (await owner.call('GET', `${here}/purchase-orders/?as=buyer&status=delivered`)).body;
  const [order] = orders;
  const basins = order?.items?.[0];
  const body = { receipts: [{ item_id: basins?.id, quantity: 6, idempotency_key: 'g' }] };
  const path = `${here}/purchase-orders/${order?.id}/receive/`;
  await owner.call('POST', path, body);
  await owner.call('POST', path, body);
  expect(data.expenses.filter(({ source }) => source === 'purchase_order')).toMatchObject([
    { amount: 20_400, status: 'pending', store },
  ]);
  expect(data.notifications.where('user', supplier.user.id).at(-1)).toMatchObject({
    title: 'Acme Stores received goods of order PO-0004',
    payload: { params: { poId: String(order?.id) } },
  });
  expect((await signedIn(backend, 'cashier', acme).call('POST', path, body)).status).toBe(403);
});

test('only members of the receiving store complete its orders', async () => {
  const annex = data.stores.find(({ name }) => name === 'Annex')?.id ?? 0;
  const orders = data.purchaseOrders.where('store', annex);
  const { id = 0 } = orders.find(({ status }) => status === 'dispatched') ?? {};
  data.purchaseOrders.update(id, { status: 'delivered' });
  const manager = signedIn(backend, 'manager', acme);
  const end = async () =>
    (await manager.call('POST', `${here}/purchase-orders/${id}/status/`, { status: 'completed' })).status;
  const [place] = data.storeMembers
    .where('store', annex)
    .filter(({ membership }) => data.members.get(membership)?.user === manager.user.id);
  data.storeMembers.remove(place?.id ?? 0);
  expect(await end()).toBe(403);
  data.storeMembers.insert({ store: annex, membership: place?.membership ?? 0 });
  expect(await end()).toBe(204);
});

test('an item that another store has transferred is not imported again', async () => {
  const annex = data.stores.find(({ name }) => name === 'Annex')?.id ?? 0;
  const basin = await offered('Enamel basin');
  const variant_id = data.catalogImports.where('catalogItem', basin.id)[0]?.variant;
  const parcel = { variant_id, from_store_id: store, to_store_id: annex, quantity: 2 };
  await owner.call('POST', `${here}/inventory/transfers/`, parcel, { 'Idempotency-Key': 'basins' });
  const importing = { store_id: annex, catalog_item_ids: [basin.id], markup_percent: 20 };
  expect((await owner.call('POST', `${here}/catalog/import/`, importing)).body.detail).toMatch(
    /^Annex has this already: Enamel basin /,
  );
});

test('a store with open orders can’t be deleted, and its closed orders stay', async () => {
  const annex = data.stores.find(({ name }) => name === 'Annex')?.id ?? 0;
  const remove = () => owner.call('DELETE', `/stores/${annex}/`);
  const references = async (): Promise<string[]> =>
    (await supplier.call('GET', `${there}/purchase-orders/`)).body.map(({ reference }: PurchaseOrder) => reference);
  const before = await references();
  expect((await remove()).body.detail).toBe('Annex has open orders: PO-0006, PO-0007. Complete or cancel them first.');
  cancelOrders(data);
  expect((await remove()).status).toBe(204);

  expect(await references()).toEqual(before);
  const [order] = data.purchaseOrders.where('store', annex);
  expect(await read(order?.id ?? 0)).toMatchObject({ store_name: 'Annex', status: 'cancelled' });
  const { reference } = (await place([[await offered('Enamel basin'), 30]])).body;
  expect(data.purchaseOrders.filter((row) => row.reference === reference)).toHaveLength(1);
});

test('a buyer who closes their business still owes what is on its way', async () => {
  const sent = data.purchaseOrders.find(({ status }) => status === 'dispatched')?.id ?? 0;
  const waiting = data.purchaseOrders.find(({ status }) => status === 'approved')?.id ?? 0;
  const invoices = `${there}/purchase-orders/${sent}/invoices/`;
  const invoice = (await supplier.call('POST', invoices, {})).body;
  jest.spyOn(backend.signInService, 'verifyToken').mockReturnValue({ email: owner.user.email } as never);
  const named = { 'X-Org-Delete-Confirmation': 'Acme Stores' };
  expect((await owner.call('DELETE', `${here}/`, undefined, named)).status).toBe(204);

  const statusOf = async (id: number) => (await supplier.call('GET', `${there}/purchase-orders/${id}/`)).body.status;
  expect([await statusOf(sent), await statusOf(waiting)]).toEqual(['dispatched', 'cancelled']);
  expect((await supplier.call('POST', invoices, {})).body).toEqual(invoice);
});

test('an ordered product can be archived but not deleted, and can’t be ordered again', async () => {
  const basins = data.products.find(({ title, home }) => title === 'Enamel basin' && home !== store);
  const path = `/stores/${basins?.home}/products/${basins?.id}/`;
  const draft = (await place([[await offered('Enamel basin'), 30]])).body;
  expect((await supplier.call('POST', `${path}hard-delete/`)).status).toBe(400);
  expect((await supplier.call('DELETE', path)).status).toBe(204);

  const submission = await owner.call('POST', `${here}/purchase-orders/${draft.id}/status/`, { status: 'submitted' });
  expect(submission.body.items).toEqual([expect.stringMatching(/^Enamel basin .* is no longer offered/)]);
  const own: SupplierCatalogItem[] = (await supplier.call('GET', `${there}/catalog/?published=1`)).body;
  expect(own.filter(({ product_title }) => product_title === 'Enamel basin')).toEqual([]);
});

test('an item that is published anew is imported as the variant that the store already has', async () => {
  const items = data.catalogItems.where('organization', balogun);
  const known = data.catalogImports.where('store', store)[0];
  const mine = data.variants.get(known?.variant);
  const item = items.find(({ id }) => id === known?.catalogItem);
  if (!known || !mine || !item) throw new Error('Nothing was imported');
  const { id: _, ...terms } = item;
  const again = data.catalogItems.insert(terms);
  const variants = data.variants.all().length;
  const importing = { store_id: store, catalog_item_ids: [again.id], markup_percent: 20 };
  expect((await owner.call('POST', `${here}/catalog/import/`, importing)).status).toBe(204);
  expect(data.variants.all()).toHaveLength(variants);
  expect(data.catalogImports.where('catalogItem', again.id)).toMatchObject([{ variant: mine.id }]);
});
