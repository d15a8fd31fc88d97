/** @jest-environment node */
import type { Sale } from '@/records/sale';
import { createBackend } from '../backend';
import { dayIn } from '../core/days';
import { saleForm, saleLine } from '../sales/testing';
import { multipart, signedIn } from '../testing';

const backend = createBackend();
beforeEach(() => backend.reset());

const [main, store, variant] = [11, 101, 30_001];
const owner = () => signedIn(backend, 'owner', main);
const report = (name: string, who = 'owner') =>
  signedIn(backend, who, main).call('GET', `/organizations/${main}/insights/${name}/?days=1&store_id=${store}`);

test('sales, returns and approved expenses change the profit of the day', async () => {
  const profit = async () => (await report('overview')).body.kpis.net_profit;
  const gain = 20_000 - (backend.data.variants.get(variant)?.price.cost ?? 0);
  const before = await profit();

  const headers = { 'Idempotency-Key': 'a sale' };
  const body = saleForm(store, [saleLine(variant, 3, 20_000)]);
  const sale: Sale = (await owner().call('POST', `/stores/${store}/sales/`, body, headers)).body;
  expect((await profit()) - before).toBeCloseTo(3 * gain, 2);

  const returned = { id: sale.items[0]?.id, qty: 1, conditions: ['new'], conditions_qty: { new: 1 }, reason: 'other' };
  const refund = { amount: 20_000, method: 'cash' };
  const reversal = multipart({ items: JSON.stringify(returned), refund: JSON.stringify(refund) });
  const reverse = `/stores/${store}/sales/${sale.id}/reverse/`;
  await owner().call('PATCH', reverse, reversal, { 'Idempotency-Key': 'a return' });
  expect((await profit()) - before).toBeCloseTo(2 * gain, 2);

  const expense = backend.data.expenses.find(({ status, store: of }) => status === 'pending' && of === store);
  const expense_date = dayIn('Africa/Lagos', Date.now());
  backend.data.expenses.update(expense?.id ?? 0, { status: 'approved', amount: 500, expense_date });
  expect((await profit()) - before).toBeCloseTo(2 * gain - 500, 2);
  expect(backend.findMistakes()).toEqual([]);
});

test('reports hide the figures that a user may not see', async () => {
  expect((await report('overview', 'cashier')).status).toBe(403);
  const reports = ['overview', 'sales', 'employees', 'suppliers', 'customers'];
  const seen = await Promise.all(reports.map((name) => report(name, 'manager')));
  const shown = JSON.stringify(seen.map(({ body }) => ({ ...body, capabilities: null })));
  expect(shown).toContain('"net_revenue"');
  expect(shown).not.toMatch(
    /"\w*(profit|cost|margin|loss|inventory_value|purchase_value|received_value|comparison)\w*":/,
  );
});
