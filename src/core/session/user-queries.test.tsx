import AsyncStorage from '@react-native-async-storage/async-storage';
import { waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { openPage } from '@/testing/open-page';
import { useLocalAuth } from './auth-context';

let refreshed: Promise<unknown>;

function Account() {
  const { user, refetchUser, logout } = useLocalAuth();
  const refresh = () => {
    refreshed = refetchUser();
  };
  return (
    <>
      <Text>{user?.email}</Text>
      <Text onPress={refresh}>refresh</Text>
      <Text onPress={logout}>leave</Text>
    </>
  );
}

const heldByDevice = async () => JSON.stringify(await AsyncStorage.multiGet(await AsyncStorage.getAllKeys()));

test('a user record that arrives after the sign-out leaves no trace', async () => {
  const page = await openPage(Account, { as: 'owner' });
  await page.see('owner@acme.example');
  expect(await heldByDevice()).toContain('owner@acme.example');

  const answer = globalThis.fetch;
  let deliver = () => {};
  const delivery = new Promise<void>((resolve) => {
    deliver = resolve;
  });
  globalThis.fetch = async (...call) => {
    const reply = await answer(...call);
    if (String(call[0]).endsWith('/users/me/')) await delivery;
    return reply;
  };
  await page.press('refresh');
  await page.press('leave');
  await waitFor(() => expect(page.path()).toBe('/sign-in'));
  deliver();
  await refreshed;
  expect(await heldByDevice()).not.toContain('owner@acme.example');
});
