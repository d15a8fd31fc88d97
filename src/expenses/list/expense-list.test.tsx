import { openApp, openPage } from '@/testing/open-page';
import { ExpenseListPage } from './expense-list-page';

const MAIN = 101;

test('the list is that of the current store, whatever else narrows it', async () => {
  const page = await openPage(ExpenseListPage, { as: 'owner' });
  const asked = () => page.backend.calls.filter(({ path }) => path.endsWith('/expenses/')).at(-1)?.query;
  await page.see('20 records loaded');
  expect(asked()).toEqual({ page: '1', limit: '20', store_id: `${MAIN}` });

  for (const name of ['Filter', /^Category, /, 'Packaging', 'Apply']) await page.press(name);
  await page.see('Filter: Packaging');
  await page.see('1 record loaded');
  expect(asked()).toMatchObject({ store_id: `${MAIN}`, category_id: expect.any(String) });

  await page.type('Search title, vendor, category', 'diesel');
  await page.see('No expenses found for the selected filters.');
  await page.see('Store: Main');
  await page.press('Clear the filter');
  await page.see('12 records loaded');
});

test('what a colleague has recorded or approved since shows when the list or the budgets are opened again', async () => {
  const app = await openApp('/org/manager/expenses/list', { as: 'owner' });
  await app.see('20 records loaded');
  await app.openTab('More');
  await app.press(/^Budgets/);
  await app.see(/^Spent: /);
  await app.press('Back');
  const { expenses, expenseBudgets } = app.backend.data;
  const { category, store, period_start: expense_date } = expenseBudgets.all()[0] ?? {};
  const [expense] = expenses.where('status', 'pending');
  const approved = { title: 'Diesel of today', status: 'approved', amount: 7_000_000, category, store, expense_date };
  Object.assign(expense ?? {}, approved);
  await app.press(/^Budgets/);
  await app.see(/^Spent: ₦7,/);
  await app.press('Back');
  await app.openTab('All Expenses');
  await app.see('Diesel of today');
});
