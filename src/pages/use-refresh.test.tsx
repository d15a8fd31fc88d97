import { Text } from 'react-native';
import { queryKeys } from '@/core/cache/query-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { api } from '@/core/requests/api';
import { openPage } from '@/testing/open-page';
import { useRefresh } from './use-refresh';

const ACME = 11;

const usePart = (name: string, enabled = true) =>
  useGatedQuery({
    queryKey: ['organizations', ACME, name],
    queryFn: () => api.get(['organizations', ACME, name]),
    enabled,
  });

function Page() {
  const members = usePart('members');
  usePart('settings', false);
  const { refreshing, onRefresh } = useRefresh(queryKeys.organization.detail(ACME));
  return (
    <>
      <Text>{members.data ? 'Loaded' : 'Loading'}</Text>
      <Text onPress={onRefresh}>{refreshing ? 'Refreshing' : 'Refresh'}</Text>
    </>
  );
}

test('a refresh reloads the queries on screen, and none that the user may not see', async () => {
  const page = await openPage(Page, { as: 'owner' });
  await page.see('Refresh');
  await page.see('Loaded');
  const before = page.asked().length;
  const release = page.holdReplies(`/organizations/${ACME}/members/`);
  await page.press('Refresh');
  await page.see('Refreshing');
  expect(page.asked().slice(before)).toEqual([`GET /organizations/${ACME}/members/`]);
  release();
  await page.see('Refresh');
});
