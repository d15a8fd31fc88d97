import AsyncStorage from '@react-native-async-storage/async-storage';
import { Alert } from 'react-native';
import { saveCachedUser } from '@/core/session/cached-user';
import { tellUnread, tellUntilRead } from '@/old/tell-until-read';
import type { AuthUser } from '@/records/user';

const DAY_MS = 86_400_000;

beforeEach(async () => {
  await AsyncStorage.clear();
  await saveCachedUser({ id: 1 } as AuthUser);
});
afterEach(() => jest.restoreAllMocks());

test('what was told yesterday does not read as if it had just happened', async () => {
  const show = jest.spyOn(Alert, 'alert').mockImplementation();
  jest.spyOn(Date, 'now').mockReturnValueOnce(Date.now() - DAY_MS);
  await tellUntilRead('Entered meanwhile', 'Restocked, +12 units (a few seconds ago)');
  await tellUnread();
  expect(show.mock.lastCall?.[1]).toMatch(/Yesterday/);
});

test('the same message, of which but one shows at a time, is read once', async () => {
  const show = jest.spyOn(Alert, 'alert').mockImplementation();
  for (const _ of [1, 2]) await tellUntilRead('Count again', 'There were 5, no longer 3');
  show.mock.lastCall?.[2]?.[0]?.onPress?.();
  await new Promise((resolve) => setTimeout(resolve, 50));
  show.mockClear();
  await tellUnread();
  expect(show).not.toHaveBeenCalled();
});
