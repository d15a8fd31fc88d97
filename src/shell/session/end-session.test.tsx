import { screen, waitFor } from '@testing-library/react-native';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, setStorage } from '@/core/storage/storage';
import { getRuntimeNumberFormat, setRuntimeNumberFormat } from '@/core/tables/number-format';
import { memory as secrets } from '@/device/secure-store.dev';
import { device } from '@/device/steering.dev';
import { openApp } from '@/testing/open-page';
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
