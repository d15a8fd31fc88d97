/*
 * Checks which calls the app makes and which organization their headers name. The backend records
 * the calls in one array, and the helpers cut out those after a switch or a login and reduce them
 * to paths or organization ids. The tests wait with `settle` before they judge the list, because a
 * late call would otherwise be missed or land in the wrong part.
 */
import type { ReceivedCall } from '../dev-backend/core/steering';
import { expect, openProfile, settle, signIn, switchBusiness, test } from './journey';

const asked = (calls: ReceivedCall[]) => calls.map(({ method, path }) => `${method} ${path}`);
/**
 * Calls for media are left out. A call without the header still counts and appears as undefined.
 */
const organizationsOf = (calls: ReceivedCall[]) => [
  ...new Set(
    calls.filter(({ path }) => !path.startsWith('/media/')).map(({ headers }) => headers['x-organization-id']),
  ),
];

/** The calls after the last one to a path. */
const since = (lastPath: string, calls: ReceivedCall[]) =>
  calls.slice(calls.findLastIndex(({ path }) => path === lastPath) + 1);
/**
 * The switch itself is not part of the result. If no such call was made, the index is -1 and the
 * whole list is returned.
 */
const sinceSwitch = (calls: ReceivedCall[]) => since('/users/set_current_org/', calls);

test('after a switch of organization, no call names the old one', async ({ page, server }) => {
  const { calls } = server.backend;
  await signIn(page, 'owner');
  await openProfile(page);
  await expect(page.getByText('2 Total')).toHaveCount(2);
  await settle(() => calls);

  // Goes to the other business and back again, so each of the two is once the old one.
  for (const [name, id, stores] of [
    ['Marina Imports', '12', '1 Total'],
    ['Acme Stores', '11', '2 Total'],
  ] as const) {
    await switchBusiness(page, name);
    await expect(page.getByRole('button', { name: /Switch organization/ })).toContainText(name);
    await expect(page.getByText(stores).last()).toBeVisible();
    // The page reloads its data, although it was fresh.
    await expect.poll(() => asked(sinceSwitch(calls))).toContain('GET /organizations/');
    await settle(() => sinceSwitch(calls));

    expect(organizationsOf(sinceSwitch(calls))).toEqual([id]);
  }
});

test('after a switch of organization without an answer, the app works in the new one', async ({
  page,
  server,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INVALID_HTTP_RESPONSE/);
  const { calls, setFaults } = server.backend;
  await signIn(page, 'owner');
  await openProfile(page);
  await settle(() => calls);
  // The backend switches but the app never hears of it, so the app has to find out the current
  // organization by itself.
  setFaults([{ method: 'POST', path: '/users/set_current_org/', drop: 'reply' }]);
  await page.getByRole('button', { name: /Switch organization/ }).click();
  // Of the two businesses, the one not ticked is the one to switch to.
  await page.getByRole('checkbox', { checked: false }).click();
  await page.getByRole('button', { name: 'Switch', exact: true }).click();
  await expect(page.getByRole('button', { name: /Switch organization/ })).toContainText('Marina Imports');
  await settle(() => sinceSwitch(calls));
  const last = calls.findLast(({ path }) => path === '/notifications/push-token/');
  expect(last?.headers['x-organization-id']).toBe('12');
});

test('calls of a user who was removed from the business no longer name it', async ({ page, server }) => {
  const { calls, data } = server.backend;
  await signIn(page, 'cashier');
  await settle(() => calls);
  // The old business must have been named in calls before the removal, or the test would prove
  // nothing.
  await expect.poll(() => asked(calls)).toContain('POST /notifications/push-token/');
  const cashier = data.users.find(({ email }) => email === 'cashier@acme.example');
  // The app is closed, since its next calls would be refused.
  await page.goto('about:blank');
  data.members.removeWhere(({ user }) => user === cashier?.id);

  await page.goto('/');
  await expect(page).toHaveURL(/\/onboarding/);
  await settle(() => since('/auth/login', calls));
  // One undefined entry means that calls were made and none named a business; without any call the
  // list would be empty. Opening the app has to log in again, or the earlier calls would be
  // included.
  expect(organizationsOf(since('/auth/login', calls))).toEqual([undefined]);
});

for (const [name, home] of [
  ['owner', /\/org$/],
  ['cashier', /\/org$/],
  ['newcomer', /\/onboarding$/],
] as const) {
  test(`${name} starts on the right page, and the backend is asked for nothing twice`, async ({ page, server }) => {
    const { calls } = server.backend;
    await signIn(page, name);
    for (const start of ['sign-in', 'reload']) {
      await expect(page).toHaveURL(home);
      await settle(() => calls);
      // A repeated pair of method and path makes the list longer than its set. The label tells
      // whether sign-in or reload failed.
      expect(asked(calls), start).toEqual([...new Set(asked(calls))]);
      // The array is emptied in place because the backend goes on adding to this same one.
      calls.length = 0;
      await page.goto('/');
    }
  });
}
