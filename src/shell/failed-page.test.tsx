import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { START_KEYS } from '@/core/storage/start-keys';
import { changeStorage, QUERY_CACHE_STORAGE_KEY, setStorage } from '@/core/storage/storage';
import { memory as secrets } from '@/device/secure-store.dev';
import { createBackend, openApp } from '@/testing/open-page';

const FAILED = "This page can't be shown";
const HOME = 'Business Overview';
/** A record in place of a text, which React can't render. */
const ODD_POLICY = { path: '/policies/*', status: 200, body: { title: 'Terms', content: {} } };
/** The app has no other copy of these. */
const ONLY_HERE = ['app.carts.offline.v1', 'app.requests.open-bookings.v1', 'a draft'];

beforeEach(() => jest.spyOn(console, 'error').mockReturnValue());

const kept = (key: string) => AsyncStorage.getItem(key);

test('a failed page shows an error, also after a restart, until its record has reloaded', async () => {
  const backend = createBackend();
  backend.setFaults([ODD_POLICY]);
  const app = await openApp('/org/policy/terms', { as: 'owner', backend });
  await app.see(FAILED);
  for (const key of ONLY_HERE) await setStorage(key, []);
  const isKept = async () => expect(await kept(QUERY_CACHE_STORAGE_KEY)).toContain('"content":{}');
  await waitFor(isKept);
  await app.press('Home');
  await app.see(HOME);

  backend.setFaults([]);
  await app.restart();
  await app.see(FAILED);

  // Without a connection, removed records could not be loaded again.
  app.device.online(false);
  await app.press('Try again');
  await app.see(FAILED);
  await isKept();

  app.device.online(true);
  const session = new Map(secrets);
  await app.press('Try again');
  await app.see('Your records');
  expect(secrets).toEqual(session);
  for (const key of [...ONLY_HERE, START_KEYS.user]) expect(await kept(key)).not.toBeNull();
});

test('reloading a failed page keeps the forms beneath it', async () => {
  const backend = createBackend();
  backend.setFaults([ODD_POLICY]);
  const app = await openApp('/org/manager/store/form?storeId=101', { as: 'owner', backend });
  await app.type('Store name', 'Lekki');
  // The last test may have left a copy of the terms, which stays fresh for an hour.
  await act(async () => router.navigate('/org/policy/privacy'));
  await app.see('Try again');
  // A form that waits for its record is closed in the meantime.
  backend.setFaults([{ method: 'GET', path: '/stores/101/', delayMs: 300 }]);
  await app.press('Try again');
  await app.see('What we keep');
  await act(async () => router.back());
  await waitFor(() => expect(screen.getByDisplayValue('Lekki')).toBeTruthy());
});

test('an app whose layout fails on the stored user restarts with a new record', async () => {
  const app = await openApp('/org', { as: 'owner' });
  await app.see(HOME);
  for (const key of ONLY_HERE) await setStorage(key, []);
  await changeStorage<object>(START_KEYS.user, (user) => ({ ...user, permissions: {} }));
  await app.restart();
  await app.see("Kelvaro can't be shown");
  await app.press('Try again');
  await app.see(HOME);
  for (const key of ONLY_HERE) expect(await kept(key)).not.toBeNull();
});
