import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { lowStock } from '../../dev-backend/products/records';
import { HomePage } from './home-page';

const FIGURES = ['/stores/*/dashboard/', '/stores/*/inventory/low-stock/'];

test('a figure that failed to load shows as a dash, not as 0', async () => {
  const backend = createBackend();
  backend.setFaults(FIGURES.map((path) => ({ path, status: 404 })));
  const page = await openPage(HomePage, { as: 'owner', backend });
  await waitFor(() => expect(screen.getAllByText('—')).toHaveLength(3));
  expect(screen.queryByText('Healthy')).toBeNull();

  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Needs attention');
  expect(screen.queryByText('—')).toBeNull();
});

test('the low stock of all stores includes the pages that are not loaded', async () => {
  const backend = createBackend();
  for (const { id } of backend.data.shelves.all()) backend.data.shelves.update(id, { low_stock_threshold: 5000 });
  const page = await openPage(HomePage, { as: 'owner', backend });
  await page.press('Store Preview, Main');
  await page.press('All Stores');
  const count = lowStock(backend.data, [101, 102]).length;
  expect(count).toBeGreaterThan(100);
  await page.see(String(count));
});

test('users without rights load no figures, and still find the button More', async () => {
  const backend = createBackend();
  const role = backend.data.roles.find(({ name }) => name === 'employee');
  backend.data.roles.update(role?.id ?? 0, { permissions: [] });
  const page = await openPage(HomePage, { as: 'cashier', backend });
  await page.see('No authorized operational metrics');
  await page.press('More');
  await waitFor(() => expect(page.path()).toBe('/org/profile'));
  expect(screen.queryByText('New Sale')).toBeNull();
  expect(page.asked().filter((call) => /dashboard|low-stock/.test(call))).toEqual([]);
});

test('users without a store read that, and can start once they have one', async () => {
  const backend = createBackend();
  const places = backend.data.storeMembers.all();
  backend.data.storeMembers.removeWhere(() => true);
  const page = await openPage(HomePage, { as: 'cashier', backend });
  await page.see('You Have No Store Yet');
  for (const place of places) backend.data.storeMembers.insert(place);
  await page.press('Look again');
  await page.see('Sales made');
  expect(screen.queryByText('You Have No Store Yet')).toBeNull();
});

test('a press on the number of sales opens their list', async () => {
  const page = await openPage(HomePage, { as: 'owner' });
  await page.press(/^Sales made/);
  await waitFor(() => expect(page.path()).toBe('/org/history/sales/list'));
});

test.each([
  ['New Sale', '/org/pos'],
  ['Customers', '/org/customers'],
  ['Expenses', '/org/manager/expenses'],
  ['View Insights', '/org/manager/insights'],
])('%s opens for the store that is on the screen', async (action, path) => {
  const page = await openPage(HomePage, { as: 'owner' });
  await page.press('Store Preview, Main');
  await page.press('Annex');
  await page.press(action);
  await page.press('Switch');
  await waitFor(() => expect(page.path()).toBe(path));
  const { data } = page.backend;
  expect(data.stores.get(data.users.find(({ email }) => email === 'owner@acme.example')?.store)?.name).toBe('Annex');
});

test('Home opens with the default date range of the settings', async () => {
  const backend = createBackend();
  const user = backend.data.users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  backend.data.appSettings.insert({ user, number_format: 'full', default_date_range: '90d' });
  const page = await openPage(HomePage, { as: 'owner', backend });
  await page.see('Last 3 Months');
});
