import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { CustomerDetailPage } from './customer-detail-page';
import { CustomersListPage } from './customers-list-page';

const CUSTOMER = 15_001;

test('a customer is found by any of their details, and opened', async () => {
  const page = await openPage(CustomersListPage, { as: 'manager' });
  const wanted = page.backend.data.customers.get(CUSTOMER);
  await page.type('Search customers', ` ${wanted?.phone.slice(-6)} `);
  await page.press(new RegExp(`${wanted?.first_name}`));
  expect(page.path()).toBe(`/org/customers/${CUSTOMER}`);
});

test('a sale shows in the list of customers when that is opened again', async () => {
  const page = await openApp('/org/customers', { as: 'manager' });
  const { customers, sales } = page.backend.data;
  const { first_name = '', phone = '' } = customers.get(CUSTOMER) ?? {};
  const before = sales.filter(({ customer }) => customer === CUSTOMER).length;
  await page.type('Search customers', phone);
  await page.see(String(before));
  await act(async () => router.navigate(workspaceRoutes.posProduct(30_002, { storeId: 101, qty: 1 })));
  await page.press('Sell now');
  await page.type('Search by name, phone, or email', phone);
  await page.press(new RegExp(`^${first_name}`));
  for (const button of ['Continue', 'Continue', 'Complete Sale', 'Close']) await page.press(button);
  await act(async () => router.navigate('/org/customers'));
  await page.type('Search customers', phone);
  await page.see(String(before + 1));
});

test('a store without customer profiles loads none', async () => {
  const page = await openPage(CustomersListPage, { as: 'manager' });
  await page.see(/Orders/);
  for (const store of page.backend.data.stores.all()) store.settings.customer_tracking_enabled = false;
  page.backend.calls.length = 0;
  await page.restart();
  await page.see('Customer profiling is disabled for this store.');
});

test('a refused list doesn’t read as empty', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/stores/*/customers/', status: 403, body: { detail: 'Wrong store.' } }]);
  const page = await openPage(CustomersListPage, { as: 'manager', backend });
  await page.see("You don't have access");
});

test('a profile opens though most fields are missing', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/customers/*/', status: 200, body: { id: CUSTOMER, full_name: 'Ada Obi' } }]);
  const page = await openPage(CustomerDetailPage, { as: 'manager', backend, params: { customerId: CUSTOMER } });
  await page.see('No linked sales yet.');
});

test('deleting a profile keeps its sales', async () => {
  const page = await openPage(CustomerDetailPage, { as: 'manager', params: { customerId: CUSTOMER } });
  const sales = page.backend.data.sales.all().length;
  page.backend.setFaults([{ method: 'DELETE', path: '/customers/*/', drop: 'reply', times: 1 }]);
  await page.press('Delete customer');
  await page.see('Delete this customer profile? Linked sales will remain in history.');
  await page.press('Delete');
  await page.see(/^No answer came/);
  await page.press('Delete customer');
  await page.press('Delete');
  await page.see('Customer deleted');
  expect(page.path()).toBe('/org/customers');
  expect(page.backend.data.customers.get(CUSTOMER)).toBeUndefined();
  expect(page.backend.data.sales.all()).toHaveLength(sales);
});

test('a customer with debts can’t be deleted, in the words of the backend', async () => {
  const page = await openPage(CustomerDetailPage, { as: 'manager', params: { customerId: CUSTOMER } });
  const { customers, sales, payments } = page.backend.data;
  const sale = sales.where('customer', CUSTOMER)[0];
  for (const { id } of payments.where('sale', sale?.id ?? 0)) payments.remove(id);
  await page.press('Delete customer');
  await page.press('Delete');
  await page.see(/ still owes ₦[\d,]+\.$/);
  expect(customers.get(CUSTOMER)).toBeDefined();
});

test('a sale stops linking to a deleted customer', async () => {
  const backend = createBackend();
  const sale = backend.data.sales.find(({ customer }) => customer === CUSTOMER);
  const page = await openApp(`/org/history/sales/${sale?.id}`, { as: 'manager', backend });
  await page.press('View customer profile');
  await page.press('Delete customer');
  await page.press('Delete');
  await page.see('Customer deleted');
  await page.see('Sale Details');
  await waitFor(() => expect(screen.queryByText('View customer profile')).toBeNull());
});
