import { screen, waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { openPage } from '@/testing/open-page';
import { useWrite } from './query-hooks';
import { api } from './requests/api';
import { useLocalAuth } from './session/auth-context';

const ended = jest.fn();

/** Writes twice, as a record and what belongs to it. */
function TwoWrites() {
  const { logout } = useLocalAuth();
  const { mutateAsync } = useWrite({ send: () => api.post('/notifications/read-all/') });
  const writeBoth = () => mutateAsync().then(() => mutateAsync());
  return (
    <>
      <Text onPress={() => void writeBoth().then(ended, ended)}>Save</Text>
      <Text onPress={() => void logout()}>Leave</Text>
    </>
  );
}

test.each([
  ['stays', false, 2],
  ['has left, and somebody else has signed in', true, 1],
])('what a page still had to write is sent while its user %s', async (_, hasLeft, writes) => {
  const page = await openPage(TwoWrites, { as: 'owner' });
  const answer = page.holdReplies('/notifications/read-all/');
  const sent = () => page.asked().filter((call) => call.endsWith('/read-all/')).length;
  await page.press('Save');
  await waitFor(() => expect(sent()).toBe(1));
  if (hasLeft) {
    await page.press('Leave');
    await waitFor(() => expect(screen.queryByText('Save')).toBeNull());
    await page.signIn('partner');
    await page.see('Save');
  }
  answer();
  await waitFor(() => expect(ended).toHaveBeenCalled());
  ended.mockClear();
  expect(sent()).toBe(writes);
});
