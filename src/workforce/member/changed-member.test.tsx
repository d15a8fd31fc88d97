import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { createBackend, openApp } from '@/testing/open-page';

/** The page of the cashier, which is slow to come again. */
async function open() {
  const backend = createBackend();
  const { members, memberProfiles, roles, users } = backend.data;
  const user = users.find(({ email }) => email === 'cashier@acme.example');
  const member = members.find((row) => row.user === user?.id && row.organization === 11);
  const profile = memberProfiles.find((row) => row.membership === member?.id)?.id ?? 0;
  const page = await openApp('/org/manager/organization', { as: 'owner', backend });
  await act(async () => router.navigate(workspaceRoutes.member(profile, 'organization')));
  return {
    ...page,
    slowDown: () => page.holdReplies(`/members/${profile}/profile/`),
    now: () => [members.get(member?.id)?.status, roles.get(members.get(member?.id)?.role)?.name],
  };
}

test('who was just suspended is shown as that', async () => {
  const { press, see, slowDown, now } = await open();
  await press('Suspend member');
  const answer = slowDown();
  await press('Suspend');
  await see('Restore member access');
  expect(now()[0]).toBe('suspended');
  answer();
});

test('who was made an admin by mistake is an employee again once that was put right', async () => {
  const { asked, holdCall, press, see, slowDown, now } = await open();
  await press('Change role');
  await press(/^Role,/);
  await press('Admin');
  const arrive = holdCall({ method: 'POST', path: '/organizations/*/members/*/transfer/' });
  await press('Update');
  await waitFor(() => expect(asked().at(-1)).toMatch('transfer'));
  const answer = slowDown();
  arrive();
  await waitFor(() => expect(screen.queryByText('Update')).toBeNull());
  await press('Change role');
  await see('Capabilities of Admin');
  await press(/^Role,/);
  await press('Employee');
  await press('Update');
  answer();
  await waitFor(() => expect(now()[1]).toBe('employee'));
});

test.each([
  ['does by now', 200, '• See sales, Approve returns'],
  ['did at first, where its rights are not known', 404, '• Can make sales'],
])('whoever gives a role reads what it %s', async (_, status, told) => {
  const { backend, press, see } = await open();
  const role = backend.data.roles.find(({ name, organization }) => name === 'employee' && organization === 11);
  backend.data.roles.update(role?.id ?? 0, { permissions: ['sale.view', 'sale.return.approve'] });
  if (status !== 200) backend.setFaults([{ path: '/organizations/*/roles/catalog/', status }]);
  await press('Change role');
  await see(told);
  expect(screen.getAllByText(/^• /)).toHaveLength(status === 200 ? 1 : 5);
});
