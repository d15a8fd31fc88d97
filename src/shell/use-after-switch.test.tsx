import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { AppState } from 'react-native';
import { goTo } from '@/core/routes/go-to';
import { createBackend, openApp } from '@/testing/open-page';
import { multipart, signedIn } from '../../dev-backend/testing';

const MAIN = 101;
const ANNEX = 102;
const SWITCH_BUSINESS = 'POST /users/set_current_org/';

/** Brings the app back to the front. */
function comeBack() {
  const listeners = jest.mocked(AppState.addEventListener).mock.calls.filter(([event]) => event === 'change');
  return act(async () => {
    for (const [, listener] of listeners) listener('active');
  });
}

beforeEach(() => {
  jest.spyOn(AppState, 'addEventListener');
});
afterEach(() => jest.restoreAllMocks());

/** The owner of Acme Stores and Marina Imports, in Acme Stores with a half-filled form. */
async function ownerInForm() {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  await act(async () => goTo('/org/manager/store/form'));
  await app.type('Store name', 'Lekki');
  const { organizations, stores } = app.backend.data;
  const marina = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  const depot = stores.where('organization', marina)[0]?.id ?? 0;
  const countForms = () => screen.queryAllByDisplayValue('Lekki', { includeHiddenElements: true }).length;
  return { ...app, marina, depot, countForms };
}

test('a switch on another phone closes the pages of the old business and shows a message', async () => {
  const app = await ownerInForm();
  const { call } = signedIn(app.backend, 'owner', app.marina);
  await call('POST', '/users/set_current_org/', multipart({ org_id: `${app.marina}` }));
  await comeBack();
  await app.see('You are in Marina Imports by now.');
  await waitFor(() => expect(app.path()).toBe('/org'));
  expect([app.countForms(), router.canDismiss()]).toEqual([0, false]);
});

test('a switch of business from the "Me" tab stays there', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.press('More');
  await app.press(/^Switch organization/);
  await fireEvent.press(await screen.findByRole('checkbox', { checked: false }));
  await app.press('Switch');
  await app.see('You have switched to Marina Imports.');
  expect(app.path()).toBe('/org/profile');
});

test('switching stores keeps open forms', async () => {
  const app = await ownerInForm();
  await signedIn(app.backend, 'owner').call('POST', '/users/set_current_store/', multipart({ store_id: `${ANNEX}` }));
  await comeBack();
  await app.see('You are in Annex by now.');
  expect(app.countForms()).toBe(1);
});

test('a notification of another business opens after a question and a switch', async () => {
  const app = await ownerInForm();
  const openStock = () =>
    app.device.tapNotification({ route: '/org/customers', params: { storeId: String(app.depot) } });
  openStock();
  await app.see(/This belongs to Marina Imports/);
  await app.press('Cancel');
  expect([app.path(), app.countForms()]).toEqual(['/org/manager/store/form', 1]);
  expect(app.asked()).not.toContain(SWITCH_BUSINESS);

  openStock();
  await app.press('Switch');
  await waitFor(() => expect(app.path()).toBe('/org/customers'));
  expect(app.countForms()).toBe(0);
  expect(screen.queryByText(/by now/)).toBeNull();
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org'));
});

test('a notification about another store opens its page above the cart', async () => {
  const app = await openApp('/org/cart', { as: 'owner' });
  app.device.tapNotification({ route: '/org/store', params: { storeId: String(ANNEX) } });
  await waitFor(() => expect(app.path()).toBe(`/org/manager/store/${ANNEX}`));
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org/cart'));
});

test('"back" from a notification of another business returns to the inbox', async () => {
  const app = await openApp('/org/notifications', { as: 'owner' });
  const depot = app.backend.data.stores.find(({ name }) => name === 'Marina Depot')?.id;
  app.device.tapNotification({ route: '/org/customers', params: { storeId: String(depot) } });
  await app.press('Switch');
  await waitFor(() => expect(app.path()).toBe('/org/customers'));
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org/notifications'));
});

test('a refusal shows a dismissed cashier that they no longer work here', async () => {
  const app = await openApp('/', { as: 'cashier' });
  await app.see('Business Overview');
  const { members, users } = app.backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example')?.id;
  members.update(members.find(({ user }) => user === cashier)?.id ?? 0, { status: 'inactive' });
  await act(async () => goTo('/org/customers'));
  await app.see('No Active Membership');
});

test('a staff member whose record names no stores opens a sale of their store', async () => {
  const backend = createBackend();
  const { fetch } = backend;
  const saleId = backend.data.sales.where('store', MAIN)[0]?.id;
  backend.fetch = async (...call) => {
    const reply = await fetch(...call);
    if (!/\/(auth\/login|users\/\w+\/)$/.test(String(call[0])) || !reply.ok) return reply;
    const text = JSON.stringify(await reply.json(), (name, value) => (/stores$/.test(name) ? [] : value));
    return new Response(text, { headers: reply.headers });
  };
  const app = await openApp('/', { as: 'cashier', backend });
  await app.see('Business Overview');
  const params = { saleId: String(saleId), storeId: String(MAIN) };
  app.device.tapNotification({ route: '/org/history/sales/[saleId]', params });
  await app.see('Sale Record Timeline');
});
