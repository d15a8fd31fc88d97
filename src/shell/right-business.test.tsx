import { waitFor } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';

const MARINA_HOME = 'Marina Depot';

/** The owner works in their dollar business, and taps the notification of a sale in naira. */
async function tapOfOtherBusiness() {
  const backend = createBackend();
  const { organizations, sales, stores, users } = backend.data;
  const owner = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const marina = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  users.update(owner, { organization: marina, store: stores.where('organization', marina)[0]?.id });
  const app = await openApp('/', { as: 'owner', backend });
  await app.see(MARINA_HOME);
  const sale = sales.all()[0];
  const params = { saleId: String(sale?.id), storeId: String(sale?.store) };
  app.device.tapNotification({ route: '/org/history/sales/[saleId]', params });
  await app.see(/This belongs to Acme Stores/);
  return { ...app, saleId: sale?.id };
}

test('the sale of another business opens once the user has switched there', async () => {
  const app = await tapOfOtherBusiness();
  await app.press('Switch');
  await app.see(/₦/);
  expect(app.path()).toBe(`/org/history/sales/${app.saleId}`);
});

test('whoever stays in their business goes back to where they were', async () => {
  const app = await tapOfOtherBusiness();
  await app.press('Cancel');
  await waitFor(() => expect(app.path()).toBe('/org'));
  await app.see(MARINA_HOME);
  expect(app.asked()).not.toContain('POST /users/set_current_org/');
});
