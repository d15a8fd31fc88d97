import { act, screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import { openPage } from '@/testing/open-page';
import { useGatedQuery } from './query-hooks';
import { api } from './requests/api';
import { useLocalAuth } from './session/auth-context';
import { useWrite } from './use-write';

const ended = jest.fn();

/** Sends a second write after the first one. */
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
  ['has signed out, and the next user has signed in', true, 1],
])('the second write of a page if its user %s', async (_, hasLeft, writes) => {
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

const read = jest.fn<Promise<string>, []>();

const List = () => <Text>{useGatedQuery({ queryKey: ['list'], queryFn: read }).data ?? 'Loading'}</Text>;

function ListAndWrite() {
  const [isOpen, setIsOpen] = useState(true);
  const { mutate } = useWrite({ send: () => api.post('/notifications/read-all/'), stale: [['list']] });
  return (
    <>
      {isOpen ? <List /> : null}
      <Text onPress={() => setIsOpen(!isOpen)}>Turn</Text>
      <Text onPress={() => mutate()}>Save</Text>
    </>
  );
}

test.each([
  ['shown', 0],
  ['closed and opened again', 1],
])('a late answer from before a write is ignored, in a list that is %s', async (_, turns) => {
  let answer = (_list: string) => undefined as unknown;
  read.mockReset().mockResolvedValue('After');
  read.mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  const { press, see, asked } = await openPage(ListAndWrite, { as: 'owner' });
  await see('Loading');
  if (turns) await press('Turn');
  await press('Save');
  await waitFor(() => expect(asked().at(-1)).toMatch(/read-all/));
  if (turns) await press('Turn');
  await see('After');
  await act(async () => answer('Before'));
  expect(screen.queryByText('Before')).toBeNull();
});
