/** @jest-environment node */
import type { PurchaseOrder } from '@/records/purchase-order';
import type { SupplierCatalogItem } from '@/records/supplier';
import { createBackend } from '../backend';
import { signedIn } from '../testing';

const backend = createBackend();
const { data } = backend;
const balogun = data.organizations.find(({ name }) => name === 'Balogun Wholesale')?.id ?? 0;
const buying = '/organizations/11/purchase-orders/';
const selling = `/organizations/${balogun}/purchase-orders/`;

test('ordered goods are received once, and each side takes its own steps', async () => {
  const buyer = signedIn(backend, 'owner', 11).call;
  const supplier = signedIn(backend, 'supplier', balogun).call;
  const moveTo = async (call: typeof buyer, path: string, status: string) =>
    (await call('POST', `${path}status/`, { status })).status;

  const catalogue: SupplierCatalogItem[] = (await buyer('GET', `/organizations/11/suppliers/${balogun}/catalog/`)).body;
  const pots = catalogue.find(({ product_title }) => product_title === 'Aluminium pot set')?.id;
  const wanted = { store_id: 101, supplier_organization_id: balogun, items: [{ catalog_item_id: pots, quantity: 5 }] };
  const { id }: PurchaseOrder = (await buyer('POST', buying, wanted)).body;
  const [bought, sold] = [`${buying}${id}/`, `${selling}${id}/`];
  expect((await supplier('GET', sold)).status).toBe(404);
  expect(await moveTo(buyer, bought, 'approved')).toBe(403);
  expect(await moveTo(buyer, bought, 'submitted')).toBe(204);
  expect(await moveTo(supplier, sold, 'approved')).toBe(204);
  await supplier('POST', `${sold}shipments/`, { status: 'in_transit', tracking_number: 'TRK-1' });

  const importing = { store_id: 101, catalog_item_ids: [pots], markup_percent: 12.5 };
  expect((await buyer('POST', '/organizations/11/catalog/import/', importing)).status).toBe(204);
  const line = async () => ((await buyer('GET', bought)).body as PurchaseOrder).items?.[0];
  const item_id = (await line())?.id;
  const receive = async (quantity: number, idempotency_key: string, call = buyer) =>
    (await call('POST', `${bought}receive/`, { receipts: [{ item_id, quantity, idempotency_key }] })).status;
  expect(await receive(1, 'a', signedIn(backend, 'cashier', 11).call)).toBe(403);
  expect([await receive(3, 'a'), await receive(3, 'a'), await receive(2, 'a')]).toEqual([204, 204, 409]);
  expect([await receive(3, 'b'), await receive(2, 'c')]).toEqual([400, 204]);
  const variant = (await line())?.retailer_variant;
  expect((await buyer('GET', `/stores/101/inventory/variants/${variant}/`)).body.quantity).toBe(5);
  expect(backend.findMistakes()).toEqual([]);
});
