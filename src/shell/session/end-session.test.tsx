import { screen, waitFor } from '@testing-library/react-native';
import { setBiometricPreferences } from '@/auth/app-lock/biometric-preferences';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, setStorage } from '@/core/storage/storage';
import { getRuntimeNumberFormat, setRuntimeNumberFormat } from '@/core/tables/number-format';
import { memory as secrets } from '@/device/secure-store.dev';
import { device } from '@/device/steering.dev';
import { addToOfflineCart } from '@/pos/carts/offline-carts';
import { lineOf } from '@/testing/cart-line';
import { createBackend, openApp } from '@/testing/open-page';
import type { Backend } from '../../../dev-backend/backend';
import { signedIn } from '../../../dev-backend/testing';

test('the next user of a phone sees nothing of the last one’s business', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.press('More');
  // Two organizations, and two stores.
  await waitFor(() => expect(screen.getAllByText('2 Total')).toHaveLength(2));
  await setStorage(START_KEYS.display, { number_format: 'compact', default_date_range: '7d' });
  setRuntimeNumberFormat('compact');
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Welcome Back');
  await waitFor(async () => expect(await getStorage(START_KEYS.display)).toBeNull());
  expect(getRuntimeNumberFormat()).toBe('full');

  await app.signIn('cashier');
  await app.press('More');
  await app.see('cashier@acme.example');
  await app.see('1 Total');
});

/** An app that gets the notifications of its business. */
async function listedApp() {
  const app = await openApp('/', { as: 'owner' });
  const { pushTokens, sessions } = app.backend.data;
  await waitFor(() => expect(pushTokens.all()).toHaveLength(1));
  return { ...app, listed: () => pushTokens.all(), openSessions: () => sessions.filter(({ ended_at }) => !ended_at) };
}

test.each(['no line is known of', 'the line is dead'])(
  'a sign-out while %s is told at the next start',
  async (line) => {
    const { listed, openSessions, ...app } = await listedApp();
    const before = openSessions().length;
    await app.press('More');
    jest.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Network request failed'));
    if (line === 'no line is known of') {
      app.device.online(false);
      await app.see('No internet connection');
    }
    await app.press('Logout');
    await app.press('Sign Out');
    await app.see('Welcome Back');
    expect([listed().length, openSessions().length]).toEqual([1, before]);

    app.device.online(true);
    await app.restart();
    await waitFor(() => expect([listed().length, openSessions().length]).toEqual([0, before - 1]));
    await waitFor(() => expect([...secrets.keys()]).toEqual([]));
  },
);

test('a phone that was signed out from elsewhere gets no more notifications', async () => {
  const { openSessions, ...app } = await listedApp();
  const phone = openSessions().at(-1);
  const elsewhere = signedIn(app.backend, 'owner');
  await elsewhere.call('POST', `/auth/sessions/${phone?.id}/revoke`);
  await app.press('More');
  await app.see('Welcome Back');
  await waitFor(() => expect(device.receivesNotifications).toBe(false));
});

test('a sign-out that gets through late leaves the next user of the phone their notifications', async () => {
  const { listed, openSessions, ...app } = await listedApp();
  const before = openSessions().length;
  const wait = globalThis.setTimeout;
  jest.spyOn(globalThis, 'setTimeout').mockImplementation((run, ms) => wait(run, ms === 8000 ? 100 : ms));
  await app.press('More');
  app.backend.setFaults([{ method: 'POST', path: '/auth/logout', drop: 'request' }]);
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Welcome Back');
  await app.signIn('cashier');
  await app.see('Business Overview');
  const cashier = app.backend.data.users.find(({ email }) => email === 'cashier@acme.example');
  await waitFor(() => expect(listed()).toMatchObject([{ user: cashier?.id }]));
  expect(openSessions()).toHaveLength(before + 1);

  app.backend.setFaults([]);
  await waitFor(() => expect([...secrets.keys()].filter((key) => key.includes('owed'))).toEqual([]));
  expect(openSessions()).toHaveLength(before);
  expect([device.receivesNotifications, listed().length]).toEqual([true, 1]);
});

async function sellOne({ press }: Pick<Awaited<ReturnType<typeof openApp>>, 'press'>) {
  await press(/^S • Available: /);
  await press('More Enter Unit Quantity');
  for (const button of ['Sell now', 'Skip', 'Continue', 'Complete Sale']) await press(button);
}

/** A sale on a slow line, whose seller has gone on to their profile. */
async function withSaleOnItsWay(faults: Parameters<Backend['setFaults']>[0] = []) {
  const backend = createBackend({ clock: () => Date.now() });
  backend.setFaults(faults);
  const app = await openApp('/org/pos', { as: 'cashier', backend });
  const answer = app.holdReplies('/sales/');
  await sellOne(app);
  await waitFor(() => expect(app.asked()).toContainEqual(expect.stringMatching(/^POST .*\/sales\/$/)));
  app.device.tapNotification({ route: '/org/profile' });
  return { ...app, answer };
}

test('whoever signs out waits for a sale that is still on its way, and leaves once it was made', async () => {
  const { answer, ...app } = await withSaleOnItsWay();
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Leave before it is saved?');
  answer();
  await app.see('Welcome Back');
});

test('whoever signs out before their expense has even been sent waits for it', async () => {
  const app = await openApp('/org/manager/expenses/record', { as: 'owner' });
  await app.type('Title', 'Diesel');
  await app.type('Amount', '900');
  await app.press('Category');
  await app.press('Transport');
  const before = app.asked().length;
  const look = app.holdCall({ method: 'GET', path: '/organizations/*/expenses/' });
  await app.press('Record expense');
  await waitFor(() => expect(app.asked().slice(before).join()).toMatch(/GET .*\/expenses\//));
  app.device.tapNotification({ route: '/org/profile' });
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Leave before it is saved?');
  look();
  await app.see('Welcome Back');
  expect(app.backend.data.expenses.filter(({ title }) => title === 'Diesel')).toHaveLength(1);
});

test.each([
  ['waits for it', 1, 'Welcome Back', 1],
  ['stays to read that there is less by now', 22, 'Cart updated', 0],
])('whoever signs out before the sale of a cart has even been sent %s', async (_, units, end, sales) => {
  const backend = createBackend({ clock: () => Date.now() });
  const app = await openApp('/org/cart', { as: 'cashier', backend });
  await app.see('Cart Is Empty');
  await addToOfflineCart(101, [lineOf(30_008, units)], { force_new: true, order_ref: 'cart A' });
  await app.restart();
  const before = backend.data.sales.all().length;
  const look = app.holdCall({ method: 'GET', path: '/stores/*/inventory/variants/*/' });
  for (const button of ['Sell cart A', 'Confirm sale', 'Continue', 'Complete Sale']) await app.press(button);
  app.device.tapNotification({ route: '/org/profile' });
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Leave before it is saved?');
  look();
  await app.see(end);
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(screen.queryByText(end)).not.toBeNull();
  expect(backend.data.sales.all()).toHaveLength(before + sales);
});

test('whoever signs out stays to read that their sale was refused', async () => {
  const refusal = { method: 'POST', path: '/stores/*/sales/', status: 400, body: { detail: 'Not today.' } };
  const { answer, ...app } = await withSaleOnItsWay([refusal]);
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Leave before it is saved?');
  answer();
  await app.see(/Not today/);
  expect(app.path()).toBe('/org/profile');
});

test.each([
  ['made', []],
  ['refused', [{ method: 'POST', path: '/stores/*/sales/', status: 400, body: { detail: 'Not today.' } }]],
])('the next user of a phone does not read that the last one’s sale was %s', async (_, faults) => {
  const { answer, ...app } = await withSaleOnItsWay(faults);
  await app.press('Logout');
  await app.press('Sign Out');
  await app.press('Leave');
  await app.see('Welcome Back');
  await app.signIn('owner');
  await app.see('Business Overview');
  answer();
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.queryByText(/^Sale successful|Not today/)).toBeNull();
});

test('the next user of a phone who makes a sale again that the last one never read of is asked, and reads of it', async () => {
  const { answer, ...app } = await withSaleOnItsWay();
  const { sales } = app.backend.data;
  const made = sales.all().length;
  await app.press('Logout');
  await app.press('Sign Out');
  await app.press('Leave');
  await app.see('Welcome Back');
  await app.signIn('manager');
  await app.see('Business Overview');
  answer();
  await app.press('Sell');
  await sellOne(app);
  await app.press('The same one');
  await app.see('Sale successful');
  expect(sales.all()).toHaveLength(made);
});

/** Presses "Sign out" at the lock, which waits for what is still on its way. */
async function signOutLocked(app: Omit<Awaited<ReturnType<typeof withSaleOnItsWay>>, 'answer'>) {
  await setBiometricPreferences({ enabled: true, timeout: 'immediate', allowDeviceFallback: true });
  app.device.biometrics('success');
  app.device.tapNotification({ route: '/org/app-settings' });
  await app.see('Enabled');
  await app.press(/^Lock Device Now/);
  await app.see('Unlock Kelvaro');
  const leaving = app.press('Sign out');
  await new Promise((resolve) => setTimeout(resolve, 300));
  return { leaving };
}

test('who signs out of a locked app whose sale was lost is told first', async () => {
  const { answer, ...app } = await withSaleOnItsWay([{ method: 'POST', path: '/stores/*/sales/', status: 400 }]);
  const { leaving } = await signOutLocked(app);
  answer();
  await leaving;
  await app.see(/may not have been saved/);
  expect(screen.queryByText('Welcome Back')).toBeNull();
  await app.press('Sign out');
  await app.see('Welcome Back');
});

test('who unlocks the app after all stays signed in, though a sign-out still waited for a sale', async () => {
  const { answer, ...app } = await withSaleOnItsWay();
  const { leaving } = await signOutLocked(app);
  await app.press('Retry Biometric');
  await waitFor(() => expect(screen.queryByText('Unlock Kelvaro')).toBeNull());
  answer();
  await leaving;
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(screen.queryByText('Welcome Back')).toBeNull();
});

test('a locked app is not signed out before its sale has arrived, and tells nobody else of it', async () => {
  const { answer, ...app } = await withSaleOnItsWay();
  const { leaving } = await signOutLocked(app);
  expect(screen.queryByText('Welcome Back')).toBeNull();
  answer();
  await leaving;
  await app.see('Welcome Back');
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(screen.queryByText('Sale successful')).toBeNull();
});
