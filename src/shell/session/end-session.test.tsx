import { screen, waitFor } from '@testing-library/react-native';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, setStorage } from '@/core/storage/storage';
import { getRuntimeNumberFormat, setRuntimeNumberFormat } from '@/core/tables/number-format';
import { memory as secrets } from '@/device/secure-store.dev';
import { openApp } from '@/testing/open-page';

test('the next user of a phone sees nothing of the last user’s business', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.press('More');
  // A user with two organizations and two stores.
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

test.each([
  ['the phone gets no more notifications, then the session ends', '', [0, -1]],
  ['the sign-in page opens although the backend can’t be reached', '/**', [1, 0]],
])('after "Sign Out" %s', async (_, unreachable, [listed, ended]) => {
  const app = await openApp('/', { as: 'owner' });
  const { pushTokens, sessions } = app.backend.data;
  const countOpen = () => sessions.filter(({ ended_at }) => !ended_at).length;
  await waitFor(() => expect(pushTokens.all()).toHaveLength(1));
  const before = countOpen();
  await app.press('More');
  if (unreachable) app.backend.setFaults([{ path: unreachable, drop: 'request' }]);
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Welcome Back');
  await waitFor(() => expect([pushTokens.all().length, countOpen() - before]).toEqual([listed, ended]));
  await waitFor(() => expect([...secrets.keys()]).toEqual([]));
});
