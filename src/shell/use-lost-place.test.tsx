import { waitFor } from '@testing-library/react-native';
import { openApp } from '@/testing/open-page';
import { signedIn } from '../../dev-backend/testing';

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
