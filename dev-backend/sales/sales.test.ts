/** @jest-environment node */
import type { Sale } from '@/records/sale';
import type { ReturnedLine, SalePayload, SalePayloadItem } from '@/records/sale-requests';
import type { InventoryRow } from '@/records/variant';
import { createBackend } from '../backend';
import { multipart, signedIn } from '../testing';
import { saleForm, saleLine } from './testing';

let now = Date.now();
const backend = createBackend({ clock: () => now });
beforeEach(() => backend.reset());
afterEach(() => expect(backend.findMistakes()).toEqual([]));

const store = 101;
const variant = 30_001;

let keys = 0;
const newKey = () => {
  keys += 1;
  return { 'Idempotency-Key': `sale_${keys}` };
};

const line = (quantity: number, price: number, more?: Partial<SalePayloadItem>) =>
  saleLine(variant, quantity, price, more);
const form = (items: SalePayloadItem[], more?: Partial<SalePayload>) => saleForm(store, items, more);

const cashier = () => signedIn(backend, 'cashier');
const stock = async (): Promise<InventoryRow> =>
  (await cashier().call('GET', `/stores/${store}/inventory/variants/${variant}/`)).body;

test('a sale is booked once per key, and all endpoints agree on it', async () => {
  const { call } = cashier();
  const before = await stock();
  const key = newKey();
  const first = await call('POST', `/stores/${store}/sales/`, form([line(2, 8_700)]), key);
  expect([first.status, first.body.store, first.body.status]).toEqual([201, store, 'completed']);
  // Pressed again after a lost reply, with another payment method.
  const again = form([line(2, 8_700)], { payment_method: 'card' });
  expect((await call('POST', `/stores/${store}/sales/`, again, key)).body).toEqual(first.body);
  expect((await call('POST', `/stores/${store}/sales/`, form([line(3, 8_700)]), key)).status).toBe(409);

  expect(await stock()).toMatchObject({ quantity: before.quantity - 2, available_qty: before.available_qty - 2 });
  const sale: Sale = (await call('GET', `/stores/${store}/sales/${first.body.id}/`)).body;
  expect(sale).toMatchObject({ ...first.body, store: { id: store }, total_price: 17_400, amount_due: 0 });
  expect(sale.records.map(({ record_type }) => record_type)).toEqual(['payment', 'delivery']);
  expect((await call('GET', `/sales/${sale.id}/`)).body).toEqual(sale);
  const { results } = (await call('GET', `/stores/${store}/sales-list/?limit=1`)).body;
  expect(results).toEqual([sale]);
});

/** Sells a fresh variant of which the store has as many as said. */
async function stockUp(units: number) {
  const { call } = signedIn(backend, 'manager');
  const { available_qty } = await stock();
  const receipt = { batch_number: '', quantity: units, cost_price: 9_000, reason_code: 'restocked', note: '' };
  const product = backend.data.variants.get(variant)?.product;
  if (available_qty > 0) await sell([line(available_qty, 8_700)]);
  if (units > 0) await call('POST', `/products/${product}/variants/${variant}/inventory/restock/`, receipt, newKey());
}

async function sell(items: SalePayloadItem[], more: Partial<SalePayload> = {}): Promise<Sale> {
  const { status, body } = await cashier().call('POST', `/stores/${store}/sales/`, form(items, more), newKey());
  if (status !== 201) throw new Error(JSON.stringify(body));
  return body;
}

const read = async (sale: Sale): Promise<Sale> => (await cashier().call('GET', `/sales/${sale.id}/`)).body;

function record(sale: Sale, amount: number, units: Record<number, number>, more = {}) {
  const total = Object.values(units).reduce((sum, some) => sum + some, 0);
  const texts = { amount: String(amount), qty_by_item_id: JSON.stringify(units), total_qty: String(total) };
  const rest = {
    payment_method: 'cash',
    delivery_method: 'pickup',
    status: 'active',
    amount_paid: '0',
    amount_due: '0',
  };
  return cashier().call(
    'POST',
    `/stores/${store}/sales/${sale.id}/record/`,
    multipart({ ...texts, ...rest, ...more }),
    newKey(),
  );
}

test('new stock serves the earliest back-order first', async () => {
  const { call } = signedIn(backend, 'manager');
  await call('PATCH', `/stores/${store}/settings/`, { backorder_allowed: true });
  await stockUp(3);
  const waiting = { payment_status: 'partial', amount_paid: 100, fulfillment_status: 'reserved' } as const;
  const early = await sell([line(2, 1_000, { delivered_qty: 0, reserved_qty: 2 })], waiting);
  const late = await sell([line(1, 1_000, { delivered_qty: 0, reserved_qty: 1 })], waiting);
  expect(await stock()).toMatchObject({ quantity: 3, available_qty: 0, reserved_qty: 3 });

  // Somebody takes a unit that was held, and orders one more: the latest buyer has to wait.
  const greedy = line(2, 1_000, { delivered_qty: 1, qty_from_reserved: 1, backordered_qty: 1 });
  const third = await sell([greedy], { fulfillment_status: 'partial' });
  expect(await stock()).toMatchObject({ quantity: 2, available_qty: 0, reserved_qty: 2, backordered_qty: 2 });
  expect((await read(late)).fulfillment_status).toBe('backordered');

  const receipt = { batch_number: '', quantity: 1, cost_price: 900, reason_code: 'restocked', note: '' };
  const product = backend.data.variants.get(variant)?.product;
  await call('POST', `/products/${product}/variants/${variant}/inventory/restock/`, receipt, newKey());
  expect([(await read(late)).fulfillment_status, (await read(third)).items[0]?.reserved_qty]).toEqual(['reserved', 0]);

  const item = early.items[0]?.id ?? 0;
  const refused = [
    await record(early, 1_900.01, {}),
    await record(early, 0, { [item]: 3 }),
    await record(early, 0, {}),
  ];
  expect(refused.map(({ status }) => status)).toEqual([400, 400, 400]);
  await record(early, 900, { [item]: 1 });
  expect(await read(early)).toMatchObject({
    status: 'active',
    amount_due: 1_000,
    fulfillment_status: 'partial_delivery',
  });
  expect((await record(early, 1_000, { [item]: 1 })).body).toMatchObject({ status: 'completed', amount_due: 0 });
  const records = (await read(early)).records.map((entry) => [
    entry.record_type,
    'payment' in entry && entry.payment?.amount,
  ]);
  expect(records).toEqual([
    ['payment', false],
    ['delivery', 900],
    ['delivery', 1_000],
  ]);
});

const returned = (id: number, qty: number, conditions_qty: ReturnedLine['conditions_qty']): ReturnedLine => ({
  id,
  qty,
  conditions: Object.keys(conditions_qty) as ReturnedLine['conditions'],
  conditions_qty,
  reason: 'dissatisfaction',
});

const money = (amount: number) => JSON.stringify({ amount, method: 'cash' });

function reverse(sale: Sale, lines: ReturnedLine[], refund: number, as = 'manager') {
  const body = multipart({ items: lines.map((item) => JSON.stringify(item)), refund: money(refund) });
  return signedIn(backend, as).call('PATCH', `/stores/${store}/sales/${sale.id}/reverse/`, body, newKey());
}

test.each([
  [1_000, 1, 'payment and delivery'],
  [1_000, 0, 'payment'],
  [0, 1, 'delivery'],
])('the activities name what was recorded: ₦%i and %i unit are a %s', async (amount, units, what) => {
  await stockUp(2);
  const waits = { delivered_qty: 0, reserved_qty: 2 };
  const part = { payment_status: 'partial', amount_paid: 500, fulfillment_status: 'reserved' } as const;
  const sale = await sell([line(2, 8_700, waits)], part);
  await record(sale, amount, { [sale.items[0]?.id ?? 0]: units });
  expect(backend.data.activities.all().at(-1)?.description).toBe(`Recorded a ${what} for ${sale.sale_ref}`);
});

test('returned goods keep their condition, and money is refunded once', async () => {
  await stockUp(5);
  const sale = await sell([line(4, 19.99)]);
  const item = sale.items[0]?.id ?? 0;
  const refused = [
    await reverse(sale, [returned(item, 5, { new: 0 })], 0),
    await reverse(sale, [returned(item, 3, { new: 1, used: 1 })], 0),
    await reverse(sale, [returned(item, 1, { new: 0 })], 79.97),
    await reverse(sale, [], 0),
  ];
  expect(refused.map(({ status }) => status)).toEqual([400, 400, 400, 400]);

  const before = await stock();
  expect((await reverse(sale, [returned(item, 3, { new: 1, used: 1, damaged: 1 })], 59.97)).status).toBe(200);
  expect(await stock()).toMatchObject({ quantity: before.quantity + 1, damaged_qty: before.damaged_qty + 1 });
  const used = backend.data.variants.all().at(-1);
  const { body } = await cashier().call('GET', `/stores/${store}/variants/${used?.id}/pos-detail/`);
  expect([used?.condition, body.available_qty]).toEqual(['used', 1]);
  expect(await read(sale)).toMatchObject({
    status: 'partial_reversed',
    payment_status: 'partial_refunded',
    fulfillment_status: 'partial_returned',
    amount_refunded: 59.97,
    amount_due: 0,
    net_price: 19.99,
  });
  // The money may follow later.
  await reverse(sale, [returned(item, 1, { new: 0 })], 0);
  expect(await read(sale)).toMatchObject({ status: 'partial_reversed', amount_due: 0, net_paid: 19.99, net_price: 0 });
  await reverse(sale, [], 19.99);
  expect(await read(sale)).toMatchObject({ status: 'reversed', payment_status: 'refunded', net_paid: 0 });
  expect((await reverse(sale, [], 1)).status).toBe(400);
});

test('a refund without returned goods is owed again', async () => {
  await stockUp(2);
  const sale = await sell([line(2, 1_000)], { payment_status: 'partial', amount_paid: 1_000 });
  await reverse(sale, [returned(sale.items[0]?.id ?? 0, 1, { new: 0 })], 1_000);
  expect(await read(sale)).toMatchObject({
    status: 'partial_reversed',
    net_price: 1_000,
    net_paid: 0,
    amount_due: 1_000,
  });
  expect((await record(sale, 1_000.01, {})).status).toBe(400);
  expect((await record(sale, 1_000, {})).body).toMatchObject({ net_paid: 1_000, amount_due: 0 });
});

test('with manual approval a return changes nothing until a manager approves it', async () => {
  const { call } = signedIn(backend, 'manager');
  backend.data.roles.find((role) => role.name === 'employee')?.permissions.push('sale.reverse');
  await call('PATCH', `/stores/${store}/settings/`, { return_approval_mode: 'manual' });
  await stockUp(3);
  const sale = await sell([line(2, 500)]);
  const item = sale.items[0]?.id ?? 0;
  const before = await stock();
  await reverse(sale, [returned(item, 2, { new: 0 })], 1_000, 'cashier');
  expect((await reverse(sale, [returned(item, 1, { new: 0 })], 0, 'cashier')).status).toBe(400);
  expect([await stock(), (await read(sale)).status]).toEqual([before, 'completed']);

  const [{ id, quantity }] = (await call('GET', '/organizations/11/approvals/')).body.sale_returns;
  expect(quantity).toBe(2);
  const approve = `/stores/${store}/sales/${sale.id}/returns/${id}/approve/`;
  expect([(await call('POST', approve)).status, (await call('POST', approve)).status]).toEqual([204, 204]);
  expect((await stock()).quantity).toBe(before.quantity + 2);
  expect(await read(sale)).toMatchObject({ status: 'reversed', amount_refunded: 1_000 });
});

test('a return slip counts what had come back when its return was allowed', async () => {
  const { call } = signedIn(backend, 'manager');
  backend.data.roles.find((role) => role.name === 'employee')?.permissions.push('sale.reverse');
  await call('PATCH', `/stores/${store}/settings/`, { return_approval_mode: 'manual' });
  await stockUp(3);
  const sale = await sell([line(3, 500)]);
  const one = [returned(sale.items[0]?.id ?? 0, 1, { new: 0 })];
  await reverse(sale, one, 500, 'cashier');
  await reverse(sale, one, 500);
  const [asked, direct] = backend.data.returns.where('sale', sale.id);
  await call('POST', `/stores/${store}/sales/${sale.id}/returns/${asked?.id}/approve/`);
  const { records } = await read(sale);
  const entryOf = (id = 0) => records.find((entry) => entry.record_type === 'return' && entry.id === id);
  expect(entryOf(direct?.id)).toMatchObject({ prev_returned: 0, status: 'partial_returned' });
  expect(entryOf(asked?.id)).toMatchObject({ prev_returned: 1, status: 'partial_returned' });
  await reverse(sale, one, 500);
  expect((await read(sale)).records.at(-1)).toMatchObject({ prev_returned: 2, status: 'returned' });
});

/** Exchanges one unit of a sale for one that costs 130. */
function exchange(sale: Sale, collect: number) {
  const body = {
    returns: JSON.stringify(returned(sale.items[0]?.id ?? 0, 1, { new: 0 })),
    replacements: JSON.stringify({ variant_id: variant, quantity: 1, price: 130 }),
    refund: money(0),
    payment: money(collect),
    note: 'Sale exchange',
    delivery_method: 'pickup',
  };
  const path = `/stores/${store}/sales/${sale.id}/exchange/`;
  return signedIn(backend, 'manager').call('POST', path, multipart(body), newKey());
}

test('a paid exchange gets its final receipt automatically', async () => {
  const { call } = signedIn(backend, 'manager');
  await call('PATCH', `/stores/${store}/settings/`, { final_receipt_mode: 'automatic' });
  await stockUp(4);
  const sale = await sell([line(2, 100)]);
  const receiptsAfter = async (collect: number) => {
    const { replacement_sale_ref } = (await exchange(sale, collect)).body.exchange;
    const made = backend.data.sales.find(({ sale_ref }) => sale_ref === replacement_sale_ref);
    return (await call('GET', `/sales/${made?.id}/documents/`)).body;
  };
  expect(await receiptsAfter(20)).toEqual([]);
  expect(await receiptsAfter(30)).toMatchObject([{ document_type: 'final_receipt' }]);
});

test('in an exchange the worth of what comes back pays for what goes out', async () => {
  await stockUp(4);
  const sale = await sell([line(2, 100)], { payment_status: 'partial', amount_paid: 150 });
  // 50 of the 150 are left when the customer keeps goods worth 100.
  expect((await exchange(sale, 80.01)).status).toBe(400);
  const { replacement_sale_ref } = (await exchange(sale, 30)).body.exchange;
  const lookup = await cashier().call('GET', `/sales/qr-lookup?ref=${replacement_sale_ref}`);
  expect(lookup.body).toMatchObject({ amount_paid: 80, amount_due: 50, fulfillment_status: 'delivered' });
  expect(await read(sale)).toMatchObject({
    status: 'partial_reversed',
    net_paid: 100,
    net_price: 100,
    amount_due: 0,
  });
});

test('a receipt can be checked by its link, but not by its reference', async () => {
  const { call } = signedIn(backend, 'manager');
  const settings = { final_receipt_mode: 'automatic', qr_content_type: 'verification_url' };
  await call('PATCH', `/stores/${store}/settings/`, settings);
  const sale = await sell([line(1, 250)]);
  const [document] = (await call('GET', `/sales/${sale.id}/documents/`)).body;
  expect(document).toMatchObject({ document_type: 'final_receipt', render_snapshot: { sale: { total_price: 250 } } });
  const look = (query: string) => backend.fetch(`http://backend.test/api/sales/qr-lookup?${query}`);
  const found = await look(`token=${document.qr_data.split('/').at(-1)}`);
  expect(await found.json()).toMatchObject({ sale_id: sale.id, organization: { name: expect.any(String) } });
  expect((await look(`ref=${sale.sale_ref}`)).status).toBe(404);
});

test('reserved goods go back on sale after the store’s holding time', async () => {
  const { call } = signedIn(backend, 'manager');
  await call('PATCH', `/stores/${store}/settings/`, { reservation_hold_days: 2 });
  await stockUp(2);
  const waits = { payment_status: 'partial', amount_paid: 5, fulfillment_status: 'reserved' } as const;
  const sale = await sell([line(2, 10, { delivered_qty: 0, reserved_qty: 2 })], waits);
  now += 47 * 3_600_000;
  expect((await stock()).available_qty).toBe(0);
  now += 2 * 3_600_000;
  expect((await stock()).available_qty).toBe(2);
  // The money that was paid has still to go back.
  expect(await read(sale)).toMatchObject({ status: 'active', fulfillment_status: 'released', amount_due: 0 });
  await reverse(sale, [], 5);
  expect((await read(sale)).status).toBe('reversed');
});

test('the books report wrong bookings', async () => {
  const { data } = backend;
  const [first, second] = [await sell([line(1, 10)]), await sell([line(1, 10)])];
  const [payment, delivery] = [data.payments.all().at(-1), data.deliveries.all().at(-1)];
  data.sales.update(second.id, { key: data.sales.get(first.id)?.key });
  data.payments.update(payment?.id ?? 0, { amount: 11 });
  data.deliveries.remove(delivery?.id ?? 0);
  expect(backend.findMistakes()).toEqual([
    expect.stringContaining('0 were handed over, but 1 left the shelf'),
    `Sale ${second.id} costs 10, but 11 were paid.`,
    expect.stringContaining(`Sale ${second.id} was booked again`),
  ]);
  backend.reset();
});
