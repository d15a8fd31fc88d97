/** @jest-environment node */
import type { Expense } from '@/records/expense';
import type { Sale } from '@/records/sale';
import { createBackend } from '../backend';
import { dayMs } from '../core/days';
import { cents, sum } from '../core/money';
import { inventoryOf } from '../inventory/stock';
import { saleForm, saleLine } from '../sales/testing';
import { multipart, signedIn } from '../testing';

const start = Date.parse('2026-12-23T09:00:00Z');
let now = start;
const backend = createBackend({ clock: () => now });
beforeEach(() => {
  now = start;
  backend.reset();
});
afterEach(() => expect(backend.findMistakes()).toEqual([]));

const main = 11;
const store = 101;
const variant = 30_001;

const get = (path: string, name = 'owner') =>
  signedIn(backend, name, main).call('GET', `/organizations/${main}/${path}`);
const read = async (path: string) => (await get(path)).body;

let keys = 0;
async function write(method: string, path: string, body: unknown) {
  keys += 1;
  const key = { 'Idempotency-Key': `insights_${keys}` };
  const reply = await signedIn(backend, 'owner', main).call(method, path, body, key);
  if (reply.status >= 300) throw new Error(`${path}: ${JSON.stringify(reply.body)}`);
  return reply.body;
}

/** Figures of the reports for the last `days`, in one store or in all. */
async function reported(days: number, of: number | null) {
  const query = `?days=${days}&store_id=${of ?? ''}`;
  const names = ['overview', 'sales', 'expenses', 'customers', 'employees'];
  const [overview, sales, expenses, customers, employees] = await Promise.all(
    names.map((name) => read(`insights/${name}/${query}`)),
  );
  return {
    completed: [overview.kpis.completed_sales_count, sales.summary.sales_count],
    revenue: [overview.finance_health.revenue, sales.summary.net_revenue],
    ofStaff: sum(employees.leaderboard, (row: { revenue: number }) => row.revenue),
    gross: sales.summary.gross_revenue,
    refunded: sales.summary.refunded_amount,
    buyers: customers.summary.active_customers_count,
    spent: [overview.finance_health.operating_expenses, expenses.summary.total],
    low: overview.inventory_health.low_stock_count,
  };
}

/** The same figures, computed from the sales history, the dashboard and the expense list. */
async function shown(days: number, of: number | null): Promise<Awaited<ReturnType<typeof reported>>> {
  const day = (daysAgo: number) => new Date(now - daysAgo * dayMs).toISOString().slice(0, 10);
  const query = `?limit=5000&start_date=${day(days - 1)}&end_date=${day(0)}&store_id=${of ?? ''}`;
  const history: Sale[] = (await read(`sales/${query}`)).results.filter((sale: Sale) => !of || sale.store.id === of);
  const spent: Expense[] = (await read(`expenses/${query}&status=approved`)).results;
  const home = of
    ? (await signedIn(backend, 'owner').call('GET', `/stores/${of}/dashboard/${query}`)).body
    : await read(`dashboard/${query}`);
  expect(home.total_sales_count).toBe(history.length);
  const sold = history.filter(({ payment_status }) => payment_status !== 'free');
  const [completed, revenue, total] = [
    history.filter(({ status }) => status === 'completed').length,
    sum(sold, ({ net_price }) => net_price),
    sum(spent, ({ amount }) => Number(amount)),
  ];
  return {
    completed: [completed, completed],
    revenue: [revenue, revenue],
    ofStaff: revenue,
    gross: sum(sold, ({ total_price }) => total_price),
    refunded: sum(history, ({ amount_refunded }) => amount_refunded),
    buyers: new Set(history.flatMap(({ customer }) => customer?.id ?? [])).size,
    spent: [total, total],
    low: home.low_stock_count,
  };
}

test('whatever happens, the reports tell the same as the books, Home, the history and the expenses', async () => {
  const cost = backend.data.variants.get(variant)?.price.cost ?? 0;
  const customer = backend.data.customers.where('store', store)[0]?.id;
  let sale: Sale;
  const line = (units: number) => saleLine(variant, units, 20_000);
  const returned = (qty: number) =>
    JSON.stringify({ id: sale.items[0]?.id, qty, conditions: ['new'], conditions_qty: { new: qty }, reason: 'other' });
  const money = (amount: number) => JSON.stringify({ amount, method: 'cash' });
  const reverse = (qty: number) => {
    const body = multipart({ items: returned(qty), refund: money(qty * 20_000) });
    return write('PATCH', `/stores/${store}/sales/${sale.id}/reverse/`, body);
  };
  const expense = { title: 'Ice', category: '16003', payment_method: 'cash', expense_date: '2026-12-23' };

  /**
   * What happens, and by how much it changes the store's figures of the day: completed sales, revenue, cost, net
   * profit, and what all goods cost together, whether sold or still there.
   */
  const steps: [string, () => Promise<unknown>, number[]][] = [
    [
      'three sold, one paid',
      async () => {
        const part = { payment_status: 'partial', amount_paid: 20_000, customer } as const;
        sale = await write('POST', `/stores/${store}/sales/`, saleForm(store, [line(3)], part));
      },
      [0, 60_000, 3 * cost, 60_000 - 3 * cost, 0],
    ],
    [
      'the rest paid',
      () => {
        const rest = { amount: '40000', qty_by_item_id: '{}', total_qty: '0', payment_method: 'card' };
        const after = { delivery_method: 'pickup', status: 'completed', amount_paid: '0', amount_due: '0' };
        return write('POST', `/stores/${store}/sales/${sale.id}/record/`, multipart({ ...rest, ...after }));
      },
      [1, 0, 0, 0, 0],
    ],
    ['one returned', () => reverse(1), [-1, -20_000, -cost, cost - 20_000, 0]],
    [
      'one exchanged for two',
      () => {
        const replacements = JSON.stringify({ variant_id: variant, quantity: 2, price: 15_000 });
        const parts = { returns: returned(1), replacements, refund: money(0), payment: money(10_000) };
        const body = multipart({ ...parts, note: '', delivery_method: 'pickup' });
        return write('POST', `/stores/${store}/sales/${sale.id}/exchange/`, body);
      },
      [1, 10_000, cost, 10_000 - cost, 0],
    ],
    [
      'goods of two deliveries sold, and all of them returned',
      async () => {
        const left = inventoryOf(backend.data, store, variant).available_qty ?? 0;
        const delivery = { batch_number: '', quantity: 1, cost_price: 50, reason_code: 'restocked', note: '' };
        const { product } = backend.data.variants.get(variant) ?? {};
        await write('POST', `/products/${product}/variants/${variant}/inventory/restock/`, delivery);
        sale = await write('POST', `/stores/${store}/sales/`, saleForm(store, [line(left + 1)]));
        await reverse(left + 1);
      },
      [0, 0, 0, 0, 50],
    ],
    [
      'an expense for all stores, once it is approved',
      async () => {
        const { id } = await write(
          'POST',
          `/organizations/${main}/expenses/`,
          multipart({ ...expense, amount: '70.5' }),
        );
        await write('POST', `/organizations/${main}/expenses/${id}/approve/`, { notes: '' });
      },
      [0, 0, 0, -70.5, 0],
    ],
    [
      'an expense that waits',
      () => write('POST', `/organizations/${main}/expenses/`, multipart({ ...expense, amount: '9' })),
      [0, 0, 0, 0, 0],
    ],
  ];
  const figures = async (): Promise<number[]> => {
    const { kpis, finance_health, inventory_health } = await read(`insights/overview/?days=1&store_id=${store}`);
    const { revenue, cost } = finance_health;
    return [kpis.completed_sales_count, revenue, cost, kpis.net_profit, cost + inventory_health.inventory_value];
  };
  for (const [what, act, change] of steps) {
    const before = await figures();
    await act();
    const after = await figures();
    expect([what, after.map((figure, index) => cents(figure - (before[index] ?? 0)))]).toEqual([what, change]);
    expect([what, await reported(7, store)]).toEqual([what, await shown(7, store)]);
  }
  expect(await reported(30, 102)).toEqual(await shown(30, 102));
  expect(await reported(90, null)).toEqual(await shown(90, null));
});

/** The names of all fields in a report that have a value. */
const keysIn = (report: unknown) => [...JSON.stringify(report).matchAll(/"(\w+)":/g)].map(([, key]) => key);

test.each([
  ['owner', 'overview/', 200],
  ['partner', 'suppliers/?days=7', 200],
  ['manager', `expenses/?store_id=${store}`, 200],
  ['manager', 'overview/', 403],
  ['cashier', `overview/?store_id=${store}`, 403],
  ['cashier', `sales/?store_id=${store}`, 403],
  ['owner', 'overview/?store_id=103', 403],
  ['owner', 'sales/?days=0', 400],
  ['owner', 'sales/?start_date=2026-12-20&end_date=2026-12-19', 400],
])('%s gets for %s the answer %i', async (name, path, status) => {
  expect((await get(`insights/${path}`, name)).status).toBe(status);
});

test('nobody finds a figure in a report that they may not see', async () => {
  const reports = ['overview', 'sales', 'employees', 'suppliers', 'customers'];
  const seen = await Promise.all(reports.map((name) => get(`insights/${name}/?store_id=${store}`, 'manager')));
  const keys = new Set(seen.flatMap(({ body }) => keysIn({ ...body, capabilities: null })));
  expect([...keys]).toEqual(expect.arrayContaining(['net_revenue', 'operating_expenses', 'units_sold']));
  const hidden = /profit|cost|margin|loss|inventory_value|purchase_value|received_value|comparison/;
  expect([...keys].filter((key) => hidden.test(key ?? ''))).toEqual([]);

  // Figures of all stores need the right for the figure and that for the whole business.
  const role = backend.data.roles.find(({ organization, name }) => organization === main && name === 'admin');
  role?.permissions.push('insights.organization.sales', 'insights.organization.profit');
  const { capabilities, kpis } = (await get('insights/overview/', 'manager')).body;
  expect(Object.keys(capabilities).filter((name) => capabilities[name])).toEqual(['sales']);
  expect(Object.keys(kpis)).toEqual(['completed_sales_count']);
});

test('the overview names late orders and pending expenses', async () => {
  const { expenses, purchaseOrders } = backend.data;
  const codes = async (): Promise<string[]> =>
    (await read(`insights/overview/?days=7&store_id=${store}`)).focus_cards.map(({ code }: { code: string }) => code);
  const steps: [code: string, cause: () => unknown][] = [
    ['late_orders', () => purchaseOrders.all().map((row) => Object.assign(row, { submitted_at: '2026-12-01' }))],
    ['expenses_pending', () => Object.assign(expenses.all()[0] ?? {}, { status: 'pending' })],
  ];
  for (const row of expenses.all()) row.status = 'rejected';
  for (const [code, cause] of steps) {
    expect(await codes()).not.toContain(code);
    cause();
    expect(await codes()).toContain(code);
  }
});
