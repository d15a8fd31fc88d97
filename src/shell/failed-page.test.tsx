import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { START_KEYS } from '@/core/storage/start-keys';
import { changeStorage, QUERY_CACHE_STORAGE_KEY } from '@/core/storage/storage';
import { memory as secrets } from '@/device/secure-store.dev';
import { createBackend, openApp } from '@/testing/open-page';

const FAILED = "This page can't be shown";
const HOME = 'Business Overview';
/** A record in place of a text, which React can't render. */
const ODD_POLICY = { path: '/policies/*', status: 200, body: { title: 'Terms', content: {} } };
beforeEach(() => jest.spyOn(console, 'error').mockReturnValue());

const kept = (key: string) => AsyncStorage.getItem(key);

test('a failed page shows an error, also after a restart, until its record has reloaded', async () => {
  const backend = createBackend();
  backend.setFaults([ODD_POLICY]);
  const app = await openApp('/org/policy/terms', { as: 'owner', backend });
  await app.see(FAILED);
  await waitFor(async () => expect(await kept(QUERY_CACHE_STORAGE_KEY)).toContain('"content":{}'));
  await app.press('Home');
  await app.see(HOME);

  backend.setFaults([]);
  await app.restart();
  await app.see(FAILED);
  const session = new Map(secrets);
  await app.press('Try again');
  await app.see('Your records');
  expect(secrets).toEqual(session);
});

test('reloading a failed page keeps the forms beneath it', async () => {
  const backend = createBackend();
  backend.setFaults([ODD_POLICY]);
  const app = await openApp('/org/manager/store/form?storeId=101', { as: 'owner', backend });
  await app.type('Store name', 'Lekki');
  // The last test may have left a copy of the terms, which stays fresh for an hour.
  await act(async () => router.navigate('/org/policy/privacy'));
  await app.see('Try again');
  backend.setFaults([]);
  await app.press('Try again');
  await app.see('What we keep');
  await act(async () => router.back());
  await waitFor(() => expect(screen.getByDisplayValue('Lekki')).toBeTruthy());
});

test('an app whose layout fails on the stored user starts with a new record', async () => {
  const app = await openApp('/org', { as: 'owner' });
  await app.see(HOME);
  await changeStorage<object>(START_KEYS.user, (user) => ({ ...user, permissions: {} }));
  await app.restart();
  await app.see(FAILED);
  await app.press('Try again');
  await app.see(HOME);
});
