import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { ProductFormPage } from '@/products/form/product-form-page';
import { saleForm, saleLine } from '../../dev-backend/sales/testing';
import { multipart, signedIn } from '../../dev-backend/testing';

const STORE = 101;
const CUSTOMER = 15_001;

const sell = async (backend: ReturnType<typeof createBackend>, units: number, more = {}) => {
  const { call } = signedIn(backend, 'manager');
  const variant = backend.data.variants.get(30_001);
  const form = saleForm(STORE, [saleLine(30_001, units, Number(variant?.price?.final ?? 100))], more);
  const made = await call('POST', `/stores/${STORE}/sales/`, form, { 'Idempotency-Key': `critic-${Math.random()}` });
  expect(made.status).toBeLessThan(300);
  return made.body;
};
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('the page of a customer tells what a colleague has just sold them', async () => {
  const backend = createBackend();
  const page = await openApp(`/org/customers/${CUSTOMER}`, { as: 'owner', backend });
  await page.see('Total Orders');
  const count = () => backend.data.sales.where('customer', CUSTOMER).length;
  const before = count();
  await page.see(String(before));
  await act(async () => router.navigate(APP_ROUTES.workspaceHome));
  await wait(500);
  await sell(backend, 1, { customer: CUSTOMER });
  expect(count()).toBe(before + 1);
  // A minute later.
  const later = Date.now() + 60_000;
  jest.spyOn(Date, 'now').mockImplementation(() => later);
  const reads = () => page.asked().filter((call) => call === `GET /customers/${CUSTOMER}/`).length;
  const asked = reads();
  await act(async () => router.push(workspaceRoutes.customer(CUSTOMER)));
  await wait(2500);
  jest.restoreAllMocks();
  console.log('asked again', reads() - asked, 'shows old', screen.queryAllByText(String(before)).length, 'new', screen.queryAllByText(String(before + 1)).length);
  expect(screen.queryAllByText(String(before + 1)).length).toBeGreaterThan(0);
});

test('the page of a product tells what is left since a colleague sold of it', async () => {
  const backend = createBackend();
  const product = backend.data.variants.get(30_001)?.product ?? 0;
  const page = await openApp(`/org/manager/product/${product}?storeId=${STORE}`, { as: 'owner', backend });
  const rows = async () => (await page.see(/^In Stock: \d+$/)).map(({ props }) => String(props.children));
  const before = await rows();
  await act(async () => router.navigate(APP_ROUTES.workspaceHome));
  await wait(500);
  await sell(backend, 5);
  const later = Date.now() + 60_000;
  jest.spyOn(Date, 'now').mockImplementation(() => later);
  await act(async () => router.push(workspaceRoutes.product(product, STORE)));
  await wait(2500);
  jest.restoreAllMocks();
  const after = await rows();
  console.log(before, after);
  expect(after).not.toEqual(before);
});

test('a price type that was put back is meant, whatever a partner has made of it', async () => {
  const backend = createBackend();
  const { data } = backend;
  const product = data.products.get(20_001);
  const own = product?.price_type;
  const other = own === 'fixed' ? 'variable' : 'fixed';
  const label = (type?: string) => (type === 'fixed' ? 'Fixed price' : 'Variable price');
  const page = await openPage(ProductFormPage, { as: 'owner', backend, params: { productId: 20_001, storeId: STORE } });
  await page.press(/^Price type/);
  await page.press(label(other));
  await page.press(/^Price type/);
  await page.press(label(own));
  await page.type('Enter product title', 'Maxi dress, ankara');
  data.products.update(20_001, { price_type: other });
  await page.press('Save changes');
  await wait(2500);
  console.log('was', own, 'booked', data.products.get(20_001)?.price_type, 'saved', screen.queryByText('Product saved successfully') !== null, data.products.get(20_001)?.title);
  expect(screen.queryByText('Product saved successfully')).toBeNull();
});
