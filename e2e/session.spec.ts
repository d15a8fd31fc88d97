import type { Page } from '@playwright/test';
import { signedIn } from '../dev-backend/testing';
import { expect, openProfile, PASSWORD, settle, signIn, test } from './journey';

/** The content of the key-value store and the secure store, as one text. */
const heldByDevice = (page: Page) => page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));

async function signOut(page: Page) {
  await page.getByText('Sign out from this device').click();
  await page.getByRole('button', { name: 'Sign Out', exact: true }).click();
}

test.beforeEach(({ expectedErrors }) => {
  expectedErrors.push(/Failed to load resource/, /No answer within/, /Network error/);
});

test('an expired session is renewed unnoticed, and one ended from another device stays ended', async ({
  page,
  server,
}) => {
  const { data, calls } = server.backend;
  await signIn(page, 'manager');
  await openProfile(page);
  await settle(() => calls);

  for (const session of data.sessions.all())
    data.sessions.update(session.id, { expires_at: new Date(0).toISOString() });
  const before = calls.length;
  await page.getByText('Assigned store').click();
  await page.getByText('Annex').click();
  await page.getByRole('checkbox', { checked: false }).click();
  await page.getByRole('button', { name: 'Switch', exact: true }).click();
  await expect(page.getByText('You have switched to Annex.')).toBeVisible();
  await settle(() => calls.slice(before));
  expect(calls.slice(before).filter(({ path }) => path === '/auth/login')).toHaveLength(1);

  await signedIn(server.backend, 'manager').call('POST', '/auth/logout-all');
  await page.reload();
  await expect(page.getByText('Your session expired. Please sign in again.')).toBeVisible();
  await page.goto('/org/profile');
  await expect(page).toHaveURL(/sign-in/);
  expect(await heldByDevice(page)).not.toContain('manager@');
});

test('a sign-out without any answer still ends, and leaves no data for the next user', async ({ page, server }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await expect(page.getByText('Adaeze Okafor')).toBeVisible();
  server.backend.setFaults([{ path: '/**', delayMs: 60_000 }]);
  await page.route('**/dev/sign-in-service/**', () => undefined);

  await signOut(page);
  await expect(page.getByText('Adaeze Okafor')).toBeHidden({ timeout: 5000 });
  await expect(page).toHaveURL(/sign-in/, { timeout: 15_000 });
  await page.reload();
  await expect(page.getByText('Welcome Back')).toBeVisible();

  server.backend.setFaults([]);
  await page.unroute('**/dev/sign-in-service/**');
  const before = server.backend.calls.length;
  await signIn(page, 'newcomer');
  await expect(page).toHaveURL(/onboarding/);
  await expect.poll(() => server.backend.calls.length).toBeGreaterThan(before + 2);
  const organizations = server.backend.calls.slice(before).map(({ headers }) => headers['x-organization-id']);
  expect(organizations.filter(Boolean)).toEqual([]);
  expect(await heldByDevice(page)).not.toMatch(/owner@|Okafor|Acme/);
});

test("after a sign-out that didn't reach the sign-in service, the user can sign in again", async ({ page, server }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await settle(() => server.backend.calls);
  await page.route(/\/(api|dev)\//, (call) => call.abort('internetdisconnected'));
  await signOut(page);
  await expect(page.getByText('Welcome Back')).toBeVisible();
  expect(await page.getByText('Network error').count()).toBe(0);
  await page.unroute(/\/(api|dev)\//);
  await page.getByPlaceholder('Enter your email').fill('owner@acme.example');
  await page.getByPlaceholder('Enter your password').fill(PASSWORD);
  await page.getByRole('button', { name: /Sign In/ }).click();
  await openProfile(page);
  await expect(page.getByText('Adaeze Okafor')).toBeVisible();
});

test('an offline start shows the stored data, and the rest loads when the connection returns', async ({ page }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await expect(page.getByText('2 Total')).toHaveCount(2);
  let tries = 0;
  await page.route(/\/(api|dev)\//, (call) => {
    if (call.request().url().endsWith('/organizations/')) tries += 1;
    return call.abort('internetdisconnected');
  });
  await page.reload();
  await expect(page.getByText('Adaeze Okafor')).toBeVisible();
  // The list of organizations is not stored on the device.
  await expect(page.getByText('1 Total')).toBeVisible();
  await expect.poll(() => tries).toBe(3);

  await page.unroute(/\/(api|dev)\//);
  await expect(page.getByText('2 Total')).toHaveCount(2);
});

test("a start during a restart of the backend doesn't sign the user out", async ({ page, server }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await expect(page.getByText('Adaeze Okafor')).toBeVisible();
  server.backend.setFaults([{ path: '/auth/login', status: 503 }]);
  await page.reload();
  await expect(page.getByText('Adaeze Okafor')).toBeVisible();
});

test('a question stays until it is answered, even if calls fail meanwhile', async ({ page, server, device }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await settle(() => server.backend.calls);
  server.backend.setFaults([{ path: '/users/me/', status: 500, delayMs: 1000 }]);
  await page.getByRole('button', { name: 'Refresh' }).click();
  await page.getByText('Sign out from this device').click();
  const question = page.getByText('Are you sure you want to sign out?');
  await expect(question).toBeVisible();

  await expect.poll(() => server.backend.calls.some(({ status }) => status === 500)).toBe(true);
  await device('online', false);
  await device('online', true);
  await expect(question).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(question).toBeHidden();
  await expect(page).toHaveURL(/profile/);
});

test('no secret is stored in the open', async ({ page }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await expect(page.getByText('Adaeze Okafor')).toBeVisible();
  const [token, open] = await page.evaluate(() => [
    sessionStorage.getItem('sessionToken'),
    JSON.stringify({ ...localStorage }),
  ]);
  expect(token).toMatch(/^session_/);
  expect(open).not.toContain(token);
  expect(open).not.toMatch(/Demo-Pass-1|session_token|"token":"session/);
});
