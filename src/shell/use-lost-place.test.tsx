import { screen, waitFor } from '@testing-library/react-native';
import { openApp } from '@/testing/open-page';
import { cancelOrders, multipart, signedIn } from '../../dev-backend/testing';

const MAIN = 101;

/** A cashier at the till, and the owner at another phone. */
async function tillAndOwner() {
  const app = await openApp('/', { as: 'cashier' });
  await app.see('Business Overview');
  await waitFor(() => expect(app.asked()).toContain('POST /notifications/push-token/'));
  const userReads = () => app.asked().filter((call) => call === 'GET /users/me/').length;
  return { ...app, owner: signedIn(app.backend, 'owner', 11), userReads };
}

test('whoever stands in a store that the owner deletes is told, and starts anew where they still work', async () => {
  const { owner, userReads, ...app } = await tillAndOwner();
  const before = userReads();
  cancelOrders(app.backend.data);
  expect(await owner.call('DELETE', `/stores/${MAIN}/`)).toMatchObject({ status: 204 });
  await app.press('Sell');
  await app.see('You no longer work in Main.');
  await waitFor(() => expect(app.path()).toBe('/org'));
  expect(userReads()).toBe(before + 1);
});

test('whoever loses their job is led out of the business', async () => {
  const { owner, ...app } = await tillAndOwner();
  const { members, users } = app.backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example')?.id;
  const job = members.find(({ user }) => user === cashier)?.id;
  expect(await owner.call('DELETE', `/organizations/11/members/${job}/`)).toMatchObject({ status: 204 });
  await app.press('Sell');
  await waitFor(() => expect(app.path()).toContain('/onboarding'));
});

const change = async (
  { backend, owner }: Pick<Awaited<ReturnType<typeof tillAndOwner>>, 'backend' | 'owner'>,
  what: 'suspend' | 'unsuspend',
) => {
  const { members, users } = backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example')?.id;
  const job = members.find(({ user }) => user === cashier)?.id;
  expect(await owner.call('POST', `/organizations/11/members/${job}/${what}/`, {})).toMatchObject({ status: 204 });
};

/** The cashier before the last button of a sale. */
async function atLastStep() {
  const app = await tillAndOwner();
  await app.press('Sell');
  await app.press(/^S • Available: 3/);
  await app.type('Enter Unit Quantity', '1');
  await app.press('Sell now');
  await app.press(/^Ngozi/);
  await app.press('Continue');
  await app.press('Continue');
  return app;
}

test('whoever is suspended while selling reads why, and finds their cart again when they are back', async () => {
  const app = await tillAndOwner();
  await app.press('Sell');
  await app.press(/^S • Available: 3/);
  await app.type('Enter Unit Quantity', '1');
  await app.press('Add to cart');
  await app.press('Skip');
  await app.press('Add to new cart');
  await app.press(/^Cart, 1/);
  await app.press(/^Sell C\d/);
  await app.press('Confirm sale');
  await app.press('Continue');
  await change(app, 'suspend');
  await app.press('Complete Sale');
  await app.see('Access denied: your membership is suspended.');
  await app.see('Your membership of Acme Stores is suspended.');
  await waitFor(() => expect(app.path()).toContain('/onboarding/membership'));
  await app.restart();
  await app.press('Help');
  await app.see('Need help joining an organization?');

  await change(app, 'unsuspend');
  await app.press('Invitations');
  await app.press('Refresh');
  await waitFor(() => expect(app.path()).toBe('/org'));
  await app.press(/^Cart, 1/);
  await app.see(/^C\d+-1$/);
});

test('a sale that was made before its seller was suspended is told, though its page has closed', async () => {
  const app = await atLastStep();
  const release = app.holdReplies(`/stores/${MAIN}/sales/`);
  const before = app.backend.data.sales.all().length;
  await app.press('Complete Sale');
  await waitFor(() => expect(app.backend.data.sales.all()).toHaveLength(before + 1));
  await change(app, 'suspend');
  release();
  await app.see(/^S-\d+: ₦.* for Ngozi$/);
  await waitFor(() => expect(app.path()).toContain('/onboarding/membership'));
  const { body } = await app.owner.call('GET', `/stores/${MAIN}/sales-list/`);
  expect(body.results[0]).toMatchObject({ id: app.backend.data.sales.all().at(-1)?.id });
});

test('whoever has gone to another business of theirs on another phone hears that, and of no lost job', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  const marina = app.backend.data.organizations.find(({ name }) => name === 'Marina Imports');
  await signedIn(app.backend, 'owner').call('POST', '/users/set_current_org/', multipart({ org_id: `${marina?.id}` }));
  app.backend.setFaults([{ path: `/stores/${MAIN}/**`, status: 404 }]);
  await app.press('Sell');
  await app.see('You are in Marina Imports by now.');
  expect(screen.queryByText(/^You no longer work in/)).toBeNull();
});

test('whoever is led to another store by another phone is told, and after a switch of their own is not', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  const { call } = signedIn(app.backend, 'owner', 11);
  const annex = app.backend.data.stores.find(({ name }) => name === 'Annex')?.id;
  await call('POST', '/users/set_current_store/', multipart({ store_id: `${annex}` }));
  await app.restart();
  await app.see('You are in Annex by now.');
  await app.press('OK');

  app.device.tapNotification({ route: '/org/store', params: { storeId: `${MAIN}` } });
  await app.press('Switch');
  await waitFor(() => expect(app.asked()).toContain(`GET /stores/${MAIN}/profile/`));
  expect(screen.queryByText('You are in Main by now.')).toBeNull();
});
