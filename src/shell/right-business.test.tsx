import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { createBackend, openApp } from '@/testing/open-page';
import { leadElsewhere } from '@/testing/other-phone';
import { join } from '../../dev-backend/organizations/create';
import { multipart, signedIn } from '../../dev-backend/testing';

const MAIN = 101;
const ANNEX = 102;
const MARINA_HOME = 'Marina Depot';

/** Somebody who works in Acme Stores, and just now in Marina Imports, which trades in dollars. */
async function elsewhere(as: 'owner' | 'cashier') {
  const backend = createBackend();
  const { members, organizations, stores, storeMembers, users } = backend.data;
  const user = users.find(({ email }) => email === `${as}@acme.example`)?.id ?? 0;
  const marina = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  const depot = stores.where('organization', marina)[0]?.id ?? 0;
  if (as === 'cashier') {
    const job = members.find((row) => row.user === user)?.id ?? 0;
    for (const { id } of storeMembers.where('membership', job)) storeMembers.update(id, { store: ANNEX });
    join(backend.data, marina, user, 'employee', [depot], new Date().toISOString());
  }
  users.update(user, { organization: marina, store: depot });
  const app = await openApp('/', { as, backend });
  await app.see(MARINA_HOME);
  return { ...app, workplace: () => users.get(user)?.store };
}

test.each([
  ['a customer, whose link names no store', '/org/customers/[customerId]', 'customerId', 'Delete customer'],
  ['a store, by its own page', '/org/manager/store/[id]', 'id', 'Annex'],
  ['a tab, which shows the store where the user works', '/org/store', 'storeId', 'Annex'],
])('%s: it opens once the user has switched to its business', async (_, route, name, text) => {
  const app = await elsewhere('owner');
  const id = name === 'customerId' ? app.backend.data.customers.where('store', ANNEX)[0]?.id : ANNEX;
  app.device.tapNotification({ route, params: { [name]: String(id) } });
  await app.see(/This belongs to Acme Stores/);
  await app.press('Switch');
  await app.see(text);
  await waitFor(() => expect(app.workplace()).toBe(ANNEX));
});

test('whoever works in one store only follows the message of a task there', async () => {
  const app = await elsewhere('cashier');
  const { members, notifications, users } = app.backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example')?.id;
  const task = {
    title: 'Count the scarves',
    description: '',
    membership_id: members.find((row) => row.user === cashier)?.id,
  };
  await signedIn(app.backend, 'owner', 11).call('POST', '/organizations/11/tasks/', task);
  app.device.tapNotification(notifications.all().at(-1)?.payload as Parameters<typeof app.device.tapNotification>[0]);
  await app.see(/This belongs to Acme Stores/);
  await app.press('Switch');
  await app.see('Count the scarves');
  expect(app.workplace()).toBe(ANNEX);
});

test('whoever stays in their business goes back to where they were', async () => {
  const app = await elsewhere('owner');
  app.device.tapNotification({ route: '/org/customers', params: { storeId: String(MAIN) } });
  await app.see(/This belongs to Acme Stores/);
  await app.press('Cancel');
  await waitFor(() => expect(app.path()).toBe('/org'));
  await app.see(MARINA_HOME);
  expect(app.asked()).not.toContain('POST /users/set_current_org/');
});

test('a link that starts the app asks, too, where another phone has led away since', async () => {
  const saleId = createBackend().data.sales.where('store', MAIN)[0]?.id;
  const app = await openApp(`/org/history/sales/${saleId}?storeId=${MAIN}`, { as: 'owner' });
  await app.see('Sale Record Timeline');
  const marina = app.backend.data.organizations.find(({ name }) => name === 'Marina Imports')?.id;
  await signedIn(app.backend, 'owner', marina).call(
    'POST',
    '/users/set_current_org/',
    multipart({ org_id: `${marina}` }),
  );
  await app.restart();
  await app.press('OK');
  await app.see(/This belongs to Acme Stores/);
  await app.press('Switch');
  await app.see('Sale Record Timeline');
});

test('a form that was opened before the phone heard of another business is not kept for that one', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  const marina = app.backend.data.organizations.find(({ name }) => name === 'Marina Imports')?.id;
  await signedIn(app.backend, 'owner', marina).call(
    'POST',
    '/users/set_current_org/',
    multipart({ org_id: `${marina}` }),
  );
  const release = app.holdReplies('/auth/login');
  await app.restart();
  await app.see('Business Overview');
  await act(async () => goTo('/org/manager/expenses/record'));
  await waitFor(() => expect(app.path()).toBe('/org/manager/expenses/record'));
  release();
  await app.see('You are in Marina Imports by now.');
  await waitFor(() => expect(app.path()).toBe('/org'));
});

test('whoever was moved by another phone hears of it before they read when they leave', async () => {
  const app = await elsewhere('cashier');
  const { users } = app.backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example')?.id ?? 0;
  users.update(cashier, { organization: 11, store: ANNEX });
  await act(async () => goTo(APP_ROUTES.orgLeaveOrganization));
  await app.see('You are in Acme Stores by now.');
});

test('while nobody knows to which business a page belongs, it is not shown in this one', async () => {
  const app = await elsewhere('owner');
  const sale = app.backend.data.sales.where('store', MAIN)[0]?.id;
  app.backend.setFaults([{ method: 'GET', path: '/organizations/', drop: 'request' }]);
  const openSale = async () => {
    const params = { saleId: String(sale), storeId: String(MAIN) };
    await act(async () => app.device.tapNotification({ route: '/org/history/sales/[saleId]', params }));
  };
  await openSale();
  await app.see(/^Network error/);
  await waitFor(() => expect(app.path()).toBe('/org'));

  app.backend.setFaults([]);
  await openSale();
  await app.see(/This belongs to Acme Stores/);
});

test('a tab asks about the link that has opened it, and not again later', async () => {
  const app = await openApp('/', { as: 'owner' });
  const openLink = () => app.device.tapNotification({ route: '/org/store', params: { storeId: String(ANNEX) } });
  openLink();
  await app.see(/switch to this store Annex/);
  await app.press('Cancel');
  await waitFor(() => expect(app.path()).toBe('/org'));
  await app.press('Store');
  await app.see('Total units');
  expect(screen.queryByText(/switch to this store/)).toBeNull();
  openLink();
  await app.see(/switch to this store Annex/);
});

type Thin = { user?: Thin; current_org?: object; assigned_stores?: object[] };
const namingNoStores = ({ user, current_org, ...record }: Thin): Thin => ({
  ...record,
  assigned_stores: [],
  user: user && namingNoStores(user),
  current_org: current_org && { ...current_org, stores: [], assigned_stores: [] },
});

/** A backend that leaves the stores out of the user's record, as it may for staff. */
function withoutStores() {
  const backend = createBackend();
  return {
    ...backend,
    async fetch(...call: Parameters<typeof backend.fetch>) {
      const reply = await backend.fetch(...call);
      if (!/\/(auth\/login|users\/\w+\/)$/.test(String(call[0])) || !reply.ok) return reply;
      return Response.json(namingNoStores((await reply.json()) as Thin), { headers: reply.headers });
    },
  };
}

test('a page of a store opens for staff whose record names no stores', async () => {
  const backend = withoutStores();
  const { sales, users } = backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example');
  for (const store of [MAIN, ANNEX]) {
    const saleId = sales.where('store', store)[0]?.id;
    if (cashier) users.update(cashier.id, { store: MAIN });
    const app = await openApp(`/org/history/sales/${saleId}?storeId=${store}`, { as: 'cashier', backend });
    await waitFor(() => expect(screen.queryByTestId('way-there')).toBeNull());
    await app.see(store === MAIN ? 'Sale Record Timeline' : "You don't have access");
  }
});

test('a store that a colleague has just opened is offered by its name', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  const { stores, users } = app.backend.data;
  const { id: _, ...annex } = stores.get(ANNEX) ?? {};
  const lekki = stores.insert({ ...annex, name: 'Lekki' } as Parameters<typeof stores.insert>[0]).id;
  app.device.tapNotification({ route: '/org/store', params: { storeId: String(lekki) } });
  await app.see(/switch to this store Lekki/);
  await app.press('Switch');
  await waitFor(() => expect(users.find(({ email }) => email === 'owner@acme.example')?.store).toBe(lekki));
});

test('a page that was opened by its address says nothing of the pages after it', async () => {
  const { customers } = createBackend().data;
  const app = await openApp(`/org/customers/${customers.where('store', ANNEX)[0]?.id}`, { as: 'owner' });
  await app.see('Delete customer');
  for (const page of ['/org', '/org/store'] as const) {
    await act(async () => goTo(page));
    await waitFor(() => expect(app.path()).toBe(page));
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(screen.queryByText(/switch to this store/)).toBeNull();
  }
});

const formText = () => screen.queryAllByDisplayValue('Lekki', { includeHiddenElements: true }).length;

/** The owner in Marina Imports, with a form that isn't saved yet. */
async function inForm() {
  const app = await elsewhere('owner');
  await act(async () => goTo('/org/manager/store/form'));
  await app.type('Store name', 'Lekki');
  return app;
}

test('what is open belongs to the business: a link into another one asks for it, and then closes it', async () => {
  const app = await inForm();
  const openSale = () => app.device.tapNotification({ route: '/org/customers', params: { storeId: String(MAIN) } });
  openSale();
  await app.press('Switch');
  await app.see('Discard changes?');
  await app.press('Cancel');
  await waitFor(() => expect(app.path()).toBe('/org/manager/store/form'));
  expect(formText()).toBe(1);
  expect(app.asked()).not.toContain('POST /users/set_current_org/');

  openSale();
  await app.press('Switch');
  await app.press('Discard');
  await app.see('Ngozi');
  await waitFor(() => expect(formText()).toBe(0));
  expect(app.path()).toBe('/org/customers');
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org'));
  expect(router.canGoBack()).toBe(false);
});

test('the same from the profile, and when another phone has moved the user', async () => {
  const app = await inForm();
  app.device.tapNotification({ route: '/org/profile' });
  await app.press(/^Switch organization/);
  await fireEvent.press(await screen.findByRole('checkbox', { checked: false }));
  // Over once the question is answered.
  const press = app.press('Switch');
  await app.press('Cancel');
  await press;
  expect(formText()).toBe(1);
  void app.press('Switch');
  await app.press('Discard');
  await app.see('You have switched to Acme Stores.');
  await waitFor(() => expect(formText()).toBe(0));
  expect(app.path()).toBe('/org/profile');

  await act(async () => goTo('/org/pos/30001'));
  await app.see('How many units are you selling?');
  await act(async () => goTo('/org/manager/store/form'));
  await app.type('Store name', 'Lekki');
  const calls = app.asked().length;
  await leadElsewhere(app.backend, 'Marina Imports');
  await app.press('OK');
  // Nobody has asked about what stands there. Once it is left, the other pages of that business go, too.
  await waitFor(() => expect(app.asked().slice(calls)).toContain('GET /organizations/'));
  expect(formText()).toBe(1);
  await act(async () => router.back());
  await app.press('Discard');
  await waitFor(() => expect(app.path()).toBe('/org/pos'));
  expect(router.canDismiss()).toBe(false);
});

test('what was begun before another phone led away is there after the way back, without a question', async () => {
  const app = await inForm();
  await leadElsewhere(app.backend, 'Acme Stores');
  await app.press('OK');
  app.device.tapNotification({ route: '/org/profile' });
  await app.press(/^Switch organization/);
  await fireEvent.press(await screen.findByRole('checkbox', { checked: false }));
  await app.press('Switch');
  await app.see('You have switched to Marina Imports.');
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org/manager/store/form'));
  expect(formText()).toBe(1);
});

test('a change of store closes nothing', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  await act(async () => goTo('/org/manager/store/form'));
  await app.type('Store name', 'Lekki');
  app.device.tapNotification({ route: '/org/store', params: { storeId: String(ANNEX) } });
  await app.press('Switch');
  await waitFor(() => expect(app.asked()).toContain('POST /users/set_current_store/'));
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org/manager/store/form'));
  expect(formText()).toBe(1);
});

test('nor does it take what is being entered about the last store, however slowly that is loaded anew', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  await act(async () => goTo(workspaceRoutes.variant(30_002, MAIN)));
  await app.press('Receive stock');
  await app.type('Stock quantity', '40');
  app.holdReplies('/store-detail/');
  const { movements } = app.backend.data;
  const before = movements.all().length;
  app.device.tapNotification({ route: '/org/store', params: { storeId: String(ANNEX) } });
  await app.press('Switch');
  await app.see('7 Admiralty Way, Lekki, Lagos state');
  await act(async () => router.back());
  await app.press('Apply');
  await app.see(/switch to this store Main/);
  await app.press('Switch');
  await app.see('Inventory updated successfully');
  expect(movements.all().slice(before)).toMatchObject([{ store: MAIN, variant: 30_002, on_hand: 40 }]);
});

test('a switch that failed lets nothing go: another phone then closes no page that is not saved', async () => {
  const app = await inForm();
  app.backend.setFaults([{ method: 'POST', path: '/users/set_current_org/', drop: 'request', times: 1 }]);
  app.device.tapNotification({ route: '/org/customers', params: { storeId: String(MAIN) } });
  await app.press('Switch');
  await app.press('Discard');
  await app.see(/^No answer came/);
  await waitFor(() => expect(app.path()).toBe('/org/manager/store/form'));
  await leadElsewhere(app.backend, 'Acme Stores');
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(formText()).toBe(1);
});

test('the pages of the last business close beneath one of the same area, too', async () => {
  const app = await inForm();
  app.device.tapNotification({ route: '/org/manager/store/[id]', params: { id: String(MAIN) } });
  await app.press('Switch');
  await app.press('Discard');
  await waitFor(() => expect(formText()).toBe(0));
  expect(app.path()).toBe(`/org/manager/store/${MAIN}`);
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org'));
});

test('a page that closes because its user was moved asks nothing any more', async () => {
  const app = await openApp(`/org/manager/store/form?storeId=${MAIN}`, { as: 'owner' });
  await app.type('Store name', 'Lekki');
  const { organizations, stores, users } = app.backend.data;
  const marina = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  const owner = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  users.update(owner, { organization: marina, store: stores.where('organization', marina)[0]?.id });
  await app.press('Save changes');
  await app.see('Your store has been updated successfully');
  await waitFor(() => expect(app.path()).toBe('/org'));
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.queryByText(/This belongs to/)).toBeNull();
});
