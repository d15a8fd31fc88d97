/** @jest-environment node */
import type { Customer } from '@/records/customer';
import { createBackend } from '../backend';
import { saleForm, saleLine } from '../sales/testing';
import { multipart, signedIn } from '../testing';

const backend = createBackend();
beforeEach(() => backend.reset());

const mainStore = 101;
const list = `/stores/${mainStore}/customers/`;
const draft = { store: String(mainStore), first_name: ' Zoë ', last_name: '', phone: '', email: '', address: '' };

test('a customer’s figures are those of their sales, which outlive the profile', async () => {
  const cashier = signedIn(backend, 'cashier');
  const customers: Customer[] = (await cashier.call('GET', list)).body;
  expect(customers.find((customer) => customer.total_orders === 0)).toMatchObject({
    total_spent: 0,
    last_order_at: null,
  });

  const regular = customers.reduce((most, next) => (next.total_orders > most.total_orders ? next : most));
  const { body: profile } = await cashier.call('GET', `/customers/${regular.id}/`);
  expect(profile).toMatchObject(regular);
  const sales = (await cashier.call('GET', `/stores/${mainStore}/sales-list/?limit=5000`)).body.results.filter(
    (sale: { customer: Customer | null }) => sale.customer?.id === regular.id,
  );
  expect(sales).toHaveLength(regular.total_orders);
  expect(profile.recent_sales[0]).toMatchObject({ id: sales[0].id, sold_at: regular.last_order_at });
  const spent = sales.reduce((total: number, sale: { net_price: number }) => total + sale.net_price, 0);
  expect(regular.total_spent).toBeCloseTo(spent, 2);

  expect((await cashier.call('DELETE', `/customers/${regular.id}/`)).status).toBe(204);
  expect((await cashier.call('GET', `/customers/${regular.id}/`)).status).toBe(404);
  expect(backend.data.sales.get(sales[0].id)).toMatchObject({ customer: null });
});

test('a new customer comes first and needs a name', async () => {
  const cashier = signedIn(backend, 'cashier');
  const saved = await cashier.call('POST', list, multipart(draft));
  expect([saved.status, saved.body.full_name, saved.body.recent_sales]).toEqual([201, 'Zoë', []]);
  expect((await cashier.call('GET', list)).body[0].id).toBe(saved.body.id);
  const nameless = await cashier.call('POST', list, multipart({ ...draft, first_name: ' ', email: 'zoe' }));
  expect(nameless.body).toEqual({ email: ['Email must be an e-mail address.'] });
  expect((await cashier.call('POST', list, multipart({ ...draft, first_name: ' ' }))).status).toBe(400);
});

test('a customer with open sales can’t be deleted', async () => {
  const { call } = signedIn(backend, 'manager');
  const { id } = (await call('POST', list, multipart(draft))).body;
  const refusal = async () => (await call('DELETE', `/customers/${id}/`)).body?.detail;
  const newKey = () => ({ 'Idempotency-Key': crypto.randomUUID() });
  const waits = { payment_status: 'partial', amount_paid: 1_500, fulfillment_status: 'reserved' } as const;
  const goods = saleLine(30_002, 2, 1_000, { delivered_qty: 0, reserved_qty: 2 });
  const sales = `/stores/${mainStore}/sales/`;
  const sale = (await call('POST', sales, saleForm(mainStore, [goods], { ...waits, customer: id }), newKey())).body;
  expect(await refusal()).toBe('Zoë still owes ₦500 and still waits for 2 units.');
  const reverse = (amount: number) =>
    call(
      'PATCH',
      `${sales}${sale.id}/reverse/`,
      multipart({ refund: JSON.stringify({ amount, method: 'cash' }) }),
      newKey(),
    );
  await reverse(500);
  expect(await refusal()).toBe('Zoë still gets ₦1,000 back.');
  await reverse(1_000);
  const asked = backend.data.returns.where('sale', sale.id)[0];
  Object.assign(asked ?? {}, { status: 'pending' });
  expect(await refusal()).toBe('Zoë still has 1 return waiting for approval.');
  Object.assign(asked ?? {}, { status: 'rejected' });
  expect(await refusal()).toBeUndefined();
  expect(backend.data.customers.get(id)).toBeUndefined();
});

test('customers are open to those who may manage them, in their own stores', async () => {
  const { data } = backend;
  const storekeeper = signedIn(backend, 'storekeeper');
  const annex = data.stores.find((store) => store.name !== 'Main');
  expect((await storekeeper.call('GET', `/stores/${annex?.id}/customers/`)).status).toBe(403);
  data.roles.find((role) => role.name === 'storekeeper')?.permissions.push('customer.manage');
  const own = await storekeeper.call('GET', `/stores/${annex?.id}/customers/`);
  expect([own.status, own.body[0].total_spent]).toEqual([200, null]);
  const elsewhere = data.customers.find((customer) => customer.store === mainStore);
  expect((await storekeeper.call('GET', `/customers/${elsewhere?.id}/`)).status).toBe(403);
});
