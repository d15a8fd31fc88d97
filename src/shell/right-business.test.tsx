import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';
import { join } from '../../dev-backend/organizations/create';
import { signedIn } from '../../dev-backend/testing';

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
