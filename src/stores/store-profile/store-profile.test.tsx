import { screen, waitFor } from '@testing-library/react-native';
import { AppState, Text } from 'react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { useStore } from '../use-store';
import { StoreDetailsScreen, StoreIndexScreen } from './store-profile';

const ANNEX = 102;

type Backend = ReturnType<typeof createBackend>;

/** A backend whose replies the test can change. */
function between(backend: Backend, change: (url: string, reply: Response) => Promise<Response>): Backend {
  return { ...backend, fetch: async (...call) => change(String(call[0]), await backend.fetch(...call)) };
}

/** A big store, of which only the first products arrive until `release` is called. */
function bigStore(variants: number) {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const backend = between(createBackend({ variants }), async (url, reply) => {
    if (url.endsWith('page=2')) await released;
    return reply;
  });
  return { backend, release: () => release() };
}

test('a big store shows its first products at once, and the search finds the others when they have loaded', async () => {
  const { backend, release } = bigStore(1000);
  const page = await openPage(StoreIndexScreen, { as: 'manager', backend });
  await page.openTab('products');
  await page.see('(100)');
  await page.see('Goose-feather pillow');
  await page.type('Search product', ' ENAMEL saucepan ');
  await waitFor(() => expect(screen.queryByText('Goose-feather pillow')).toBeNull());
  expect(screen.queryByText('Classic enamel saucepan')).toBeNull();
  expect(screen.getByLabelText('Loading more')).toBeTruthy();
  release();
  await page.see('Classic enamel saucepan');
  await page.see('(167)');
});

test('archiving a product asks first, and removes it from the list before the list reloads', async () => {
  const page = await openPage(StoreIndexScreen, { as: 'manager' });
  await page.openTab('products');
  const isArchived = () =>
    page.backend.data.products.find(({ title }) => title === 'Goose-feather pillow')?.archived_at;
  await page.press('Actions for Goose-feather pillow');
  await page.press('Archive product');
  await page.press('Cancel');
  expect(isArchived()).toBeNull();

  page.backend.setFaults([{ method: 'DELETE', path: '/stores/*/products/*/', times: 1, status: 400, body: {} }]);
  await page.press('Actions for Goose-feather pillow');
  await page.press('Archive product');
  await page.press('Archive');
  await page.see('Archive failed');

  page.holdReplies('/products/?limit=100');
  await page.press('Actions for Goose-feather pillow');
  await page.press('Archive product');
  await page.press('Archive');
  await page.see('Product archived.');
  expect(isArchived()).toBeTruthy();
  expect(screen.queryByText('Goose-feather pillow')).toBeNull();
});

test('a scanned barcode opens its variant; an unknown code and a lost connection have different messages', async () => {
  const { backend, device, openTab, press, see, path } = await openPage(StoreIndexScreen, { as: 'manager' });
  const [lost, found] = backend.data.variants.all();
  await openTab('products');
  await press('Scan a barcode');
  await see(/^Align/);
  device.scan('..');
  await see(/^Product not found for this barcode/);
  await press('Resume');
  await see(/^Align/);
  backend.setFaults([{ path: '/variants/lookup/*/', drop: 'request', times: 1 }]);
  device.scan(lost?.barcode ?? '');
  await see('Camera paused.');
  await press('Resume');
  await see(/^Align/);
  device.scan(found?.barcode ?? '');
  await waitFor(() => expect(path()).toBe(`/org/manager/product/variant/${found?.id}`));
});

function ChangingStore() {
  const { switchStore } = useStore();
  return (
    <>
      <Text onPress={() => void switchStore(ANNEX)}>Move on</Text>
      <StoreIndexScreen />
    </>
  );
}

test('a switch of store keeps the open tab', async () => {
  const page = await openPage(ChangingStore, { as: 'owner' });
  await page.openTab('products');
  await page.see('Goose-feather pillow');
  page.holdReplies(`/stores/${ANNEX}/profile/`);
  await page.press('Move on');
  await page.see('Annex');
  await page.see('Add new product');
  await waitFor(() => expect(screen.queryByText('Goose-feather pillow')).toBeNull());
});

test("a store's page shows what the user may see in that store", async () => {
  const rightsThere = new RegExp(`"${ANNEX}":\\[[^\\]]*\\]`);
  const openWith = (...rights: string[]) => {
    const backend = between(createBackend(), async (_, reply) => {
      const { status, headers } = reply;
      const text = await reply.text();
      return new Response(text.replace(rightsThere, `"${ANNEX}":${JSON.stringify(rights)}`) || null, {
        status,
        headers,
      });
    });
    return openPage(StoreDetailsScreen, { as: 'manager', backend, params: { id: ANNEX } });
  };
  const page = await openWith('store.view');
  await page.see('Annex');
  await page.see('About Store');
  expect(screen.queryByText('settings')).toBeNull();
  expect(screen.queryByText('Recent Sales')).toBeNull();
  expect(page.asked()).not.toContain(`GET /stores/${ANNEX}/products/`);
});

test('the customers and expenses of another store open after a switch to it', async () => {
  const page = await openPage(StoreDetailsScreen, { as: 'owner', params: { id: ANNEX } });
  await page.press('Expenses');
  await page.press('Cancel');
  expect(page.path()).toBe('/page');
  await page.press('Customers');
  await page.press('Switch');
  await waitFor(() => expect(page.path()).toBe('/org/customers'));
  expect(page.asked()).toContain('POST /users/set_current_store/');
});

test('the overview shows no totals until all products of a big store have loaded', async () => {
  const { backend, release } = bigStore(3000);
  const page = await openPage(StoreIndexScreen, { as: 'cashier', backend });
  await page.see('Total units');
  await waitFor(() => expect(page.asked().filter((call) => call.endsWith('/products/'))).toHaveLength(2));
  expect(screen.queryByText('100')).toBeNull();
  release();
  await page.see('485');
});

/** Opens the till and sells one dress. */
async function sell(page: Awaited<ReturnType<typeof openApp>>) {
  await page.press('Sell');
  await page.press(/^Ankara maxi dress M/);
  await page.press('More Enter Unit Quantity');
  await page.press('Sell now');
  await page.press('Skip');
  await page.press('Continue');
  await page.press('Complete Sale');
  await page.see('Sale successful');
}

test('a new member shows among the employees when the tab opens again', async () => {
  const page = await openPage(StoreIndexScreen, { as: 'owner' });
  const { members, storeMembers } = page.backend.data;
  const employees = () => storeMembers.where('store', 101);
  await page.openTab('employees');
  await page.see(`(${employees().length})`);
  const newcomer = members.find(({ id }) => !employees().some(({ membership }) => membership === id));
  storeMembers.insert({ store: 101, membership: newcomer?.id ?? 0 });
  await page.openTab('overview');
  await page.openTab('employees');
  await page.see(`(${employees().length})`);
});

test('the sales of today reload when the store opens again, and when a new day begins', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  const listen = jest.spyOn(AppState, 'addEventListener');
  const page = await openApp('/org/store', { as: 'manager', backend });
  const asked = () => page.asked().filter((call) => call === 'GET /stores/101/profile/').length;
  await page.see('Sales today');
  await sell(page);
  expect(asked()).toBe(1);
  await page.press('Close');
  await page.press('Store');
  const [sale] = backend.data.sales.filter(({ key }) => key !== null);
  await page.see(sale?.title ?? '');
  expect(asked()).toBe(2);

  // The page stayed open over night.
  jest.spyOn(Date.prototype, 'toDateString').mockReturnValue('Tomorrow');
  for (const [, tell] of listen.mock.calls) tell('active');
  await waitFor(() => expect(asked()).toBe(3));
  expect(screen.getAllByText('Sales today')).not.toEqual([]);
  jest.restoreAllMocks();
});

test('users without a store are led to the page Not found', async () => {
  const backend = createBackend();
  const manager = backend.data.users.find(({ email }) => email === 'manager@acme.example')?.id ?? 0;
  const own = backend.data.members.where('user', manager).map(({ id }) => id);
  backend.data.storeMembers.removeWhere(({ membership }) => own.includes(membership));
  const page = await openPage(StoreIndexScreen, { as: 'manager', backend });
  await waitFor(() => expect(page.path()).toBe('/+not-found'));
  expect(page.asked().filter((call) => call.includes('/stores/'))).toEqual([]);
});
