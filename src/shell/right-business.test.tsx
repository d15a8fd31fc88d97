import { waitFor } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';

const MARINA_HOME = 'Marina Depot';

/** The owner works in their dollar business, and taps a notification of their naira business. */
async function tapOfOtherBusiness() {
  const backend = createBackend();
  const { organizations, stores, users } = backend.data;
  const owner = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const marina = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  users.update(owner, { organization: marina, store: stores.where('organization', marina)[0]?.id });
  const app = await openApp('/', { as: 'owner', backend });
  await app.see(MARINA_HOME);
  app.device.tapNotification({ route: '/org/customers', params: { storeId: '101' } });
  await app.see(/This belongs to Acme Stores/);
  return app;
}

test('a page of another business opens once the user has switched there', async () => {
  const app = await tapOfOtherBusiness();
  await app.press('Switch');
  await waitFor(() => expect(app.asked()).toContain('GET /stores/101/customers/'));
  expect(app.path()).toBe('/org/customers');
});

test('whoever stays in their business goes back to where they were', async () => {
  const app = await tapOfOtherBusiness();
  await app.press('Cancel');
  await waitFor(() => expect(app.path()).toBe('/org'));
  await app.see(MARINA_HOME);
  expect(app.asked()).not.toContain('POST /users/set_current_org/');
});
