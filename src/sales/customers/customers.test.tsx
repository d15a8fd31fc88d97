import { QueryClient } from '@tanstack/react-query';
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { formatPrice } from '@/core/formats/money';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import type { CustomerDetail } from '@/records/customer';
import type { SaleItem } from '@/records/sale';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { revenue } from '../../../dev-backend/sales/figures';
import { itemName } from '../item-name';
import { customerApi } from './api';
import { CustomerDetailPage } from './customer-detail-page';
import { CustomersListPage } from './customers-list-page';
import { customerKeys, renewCustomer } from './queries';

const CUSTOMER = 15_001;

test('a customer is found by any of their details, and opened', async () => {
  const page = await openPage(CustomersListPage, { as: 'manager' });
  const wanted = page.backend.data.customers.get(CUSTOMER);
  await page.type('Search customers', ` ${wanted?.phone.slice(-6)} `);
  await page.press(new RegExp(`${wanted?.first_name}`));
  expect(page.path()).toBe(`/org/customers/${CUSTOMER}`);
});

test('a sale changes its customer in the list, which is not loaded anew', async () => {
  const page = await openApp('/org/customers', { as: 'manager' });
  const { customers, sales } = page.backend.data;
  const { first_name = '', phone = '' } = customers.get(CUSTOMER) ?? {};
  const ordersOf = () => sales.filter(({ customer }) => customer === CUSTOMER).length;
  const before = ordersOf();
  await page.type('Search customers', phone);
  await page.see(String(before));
  await act(async () => router.navigate(workspaceRoutes.posProduct(30_002, { storeId: 101, qty: 1 })));
  await page.press('Sell now');
  await page.type('Search by name, phone, or email', phone);
  await page.press(new RegExp(`^${first_name}`));
  await page.press('Continue');
  await page.press('Continue');
  await page.press('Complete Sale');
  await page.see('Sale successful');
  expect(ordersOf()).toBe(before + 1);
  await page.press('Close');
  await act(async () => router.navigate('/org/customers'));
  await page.type('Search customers', phone);
  await page.see(String(before + 1));
  expect(page.asked().filter((call) => call === 'GET /stores/101/customers/')).toHaveLength(1);
});

test('two sales to one customer both count, though the first answer takes longer', async () => {
  const cache = new QueryClient();
  const listKey = customerKeys.list(101);
  const bought = (total_orders: number) => ({ id: CUSTOMER, total_orders }) as CustomerDetail;
  cache.setQueryData(listKey, [bought(1)]);
  const delays = [50, 0];
  let sales = 1;
  const detail = jest.spyOn(customerApi, 'detail').mockImplementation(async () => {
    const now = bought(sales);
    await new Promise((resolve) => setTimeout(resolve, delays.shift()));
    return now;
  });
  const sell = () => {
    sales += 1;
    return renewCustomer(cache, 101, CUSTOMER);
  };
  await Promise.all([sell(), sell()]);
  detail.mockRestore();
  expect(cache.getQueryData(listKey)).toEqual([bought(3)]);
});

test('so does a return, which takes off what they have spent', async () => {
  const page = await openApp('/org/customers', { as: 'manager' });
  const { customers, sales, deliveries } = page.backend.data;
  const sale = sales
    .where('store', 101)
    .findLast(({ id, customer }) => customer !== null && deliveries.where('sale', id).length > 0);
  const { phone = '' } = customers.get(sale?.customer) ?? {};
  const item = sale?.items[0] as SaleItem;
  const own = sales.where('customer', sale?.customer ?? 0);
  const spent = () => formatPrice(revenue(page.backend.data, own), 'NGN');
  await page.type('Search customers', phone);
  await page.see(spent());
  await act(async () => router.navigate(workspaceRoutes.sale(sale?.id ?? 0, sale?.store)));
  await page.press('Process returns/refunds');
  await page.press(itemName(item));
  await page.press('Next');
  await page.press(/^Due back: /);
  await page.press('Next');
  await page.type('Type REVERSE to confirm', 'reverse');
  const before = spent();
  await page.press('Process reverse');
  await page.see('Returns processed successfully.');
  expect(spent()).not.toBe(before);
  await act(async () => router.navigate('/org/customers'));
  await page.type('Search customers', phone);
  await page.see(spent());
  expect(page.asked().filter((call) => call === 'GET /stores/101/customers/')).toHaveLength(1);
});

test('where customers are not tracked, the page says so and asks for nothing', async () => {
  const page = await openPage(CustomersListPage, { as: 'manager' });
  await page.see(/Orders/);
  for (const store of page.backend.data.stores.all()) store.settings.customer_tracking_enabled = false;
  page.backend.calls.length = 0;
  await page.restart();
  await page.see('Customer profiling is disabled for this store.');
});

test('a list that could not be had is not an empty one', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/stores/*/customers/', status: 403, body: { detail: 'Wrong store.' } }]);
  const page = await openPage(CustomersListPage, { as: 'manager', backend });
  await page.see("You don't have access");
});

test('a customer of whom the backend says little has a profile all the same', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/customers/*/', status: 200, body: { id: CUSTOMER, full_name: 'Ada Obi' } }]);
  const page = await openPage(CustomerDetailPage, { as: 'manager', backend, params: { customerId: CUSTOMER } });
  await page.see('No linked sales yet.');
});

test('a deleted profile is gone for good, its sales stay', async () => {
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

test('whoever has bought something since is not deleted from an old page', async () => {
  const page = await openPage(CustomerDetailPage, { as: 'manager', params: { customerId: CUSTOMER } });
  const { customers, sales } = page.backend.data;
  await page.press('Delete customer');
  const theirs = sales.find(({ customer, store }) => customer === null && store === customers.get(CUSTOMER)?.store);
  sales.update(theirs?.id ?? 0, { customer: CUSTOMER });
  await page.press('Delete');
  await page.see('This was changed meanwhile. Look at it again before you delete it.');
  expect(customers.get(CUSTOMER)).toBeDefined();
  await page.press('Delete customer');
  await page.press('Delete');
  await page.see('Customer deleted');
});

test('whoever still owes something is not deleted, and the page says how much it is', async () => {
  const page = await openPage(CustomerDetailPage, { as: 'manager', params: { customerId: CUSTOMER } });
  const { customers, sales, payments } = page.backend.data;
  const sale = sales.where('customer', CUSTOMER)[0];
  for (const { id } of payments.where('sale', sale?.id ?? 0)) payments.remove(id);
  await page.press('Delete customer');
  await page.press('Delete');
  await page.see(/ still owes ₦[\d,]+\.$/);
  expect(customers.get(CUSTOMER)).toBeDefined();
});

test('a sale leads to its customer for as long as there is one', async () => {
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
