import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { OrganizationInvitationsPage } from './invitations-page';

const MAIN = 101;

async function fillIn(page: Awaited<ReturnType<typeof openPage>>, email: string) {
  await page.type('Email address', email);
  await page.press('Access role');
  await page.press(/^Employee/);
  await page.press('Next');
  await page.see('Select at least one assigned store.');
  await page.press('Assigned stores');
  await page.press('Main');
  await page.press('Close');
  await page.press('Next');
  await page.see('Select responsibilities this member should see after accepting.');
}

test('an invitation whose answer got lost is there once, as it was entered', async () => {
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner' });
  const { data } = page.backend;
  const before = data.invitations.all().length;
  await page.press('Invite member');
  await fillIn(page, ' Ada@Example.com ');
  await page.press('Open the till');

  await page.press('Add custom responsibility');
  await page.type('Name', 'Feed the cat');
  await page.press('Add responsibility');
  await screen.findByRole('checkbox', { name: 'Feed the cat', checked: true });
  await page.press('Next');
  await page.see('Open the till, Feed the cat');
  // The phone's own way back leads one step back, not out.
  DeviceEventEmitter.emit('hardwareBackPress');
  await screen.findByRole('checkbox', { name: 'Feed the cat', checked: true });
  await page.press('Next');

  page.backend.setFaults([{ method: 'POST', path: '/organizations/*/invitations/', drop: 'reply' }]);
  await page.doubleTap('Send Invitation');
  await page.see(/ ada@example.com, Employee, Main$/);
  await page.press('Yes');
  await page.see('Cancel invitation');
  expect(screen.queryByText('Invitation sent successfully.')).toBeNull();
  expect(data.invitations.all()).toHaveLength(before + 1);
  expect(data.invitations.all().at(-1)).toMatchObject({ email: 'ada@example.com', stores: [MAIN], status: 'pending' });
  expect(data.invitations.all().at(-1)?.responsibilities).toHaveLength(2);
});

test.each([
  ['another address, does not go to both unseen', 'ada@example.com', 'pending', /ada@exmaple.com, Employee, Main$/],
  [
    'was cancelled meanwhile, is shown as that',
    'ada@exmaple.com',
    'expired',
    /ada@exmaple.com, Employee, Main, Expired$/,
  ],
] as const)('an invitation that got no answer, and %s', async (_, email, status, told) => {
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner', params: { mode: 'create' } });
  const { invitations } = page.backend.data;
  const before = invitations.all().length;
  await fillIn(page, 'ada@exmaple.com');
  await page.press('Next');
  page.backend.setFaults([
    { method: 'POST', path: '/organizations/*/invitations/', drop: 'reply', times: 1 },
    { path: '/organizations/*/invitations/', times: 1 },
    { path: '/organizations/*/invitations/', drop: 'request' },
  ]);
  await page.press('Send Invitation');
  await page.see(/^No answer came/);
  page.backend.setFaults([]);
  for (const made of invitations.all().slice(before)) made.status = status;
  DeviceEventEmitter.emit('hardwareBackPress');
  await page.see('Add custom responsibility');
  DeviceEventEmitter.emit('hardwareBackPress');
  await page.type('Email address', email);
  await page.press('Next');
  await page.press('Next');
  await page.press('Send Invitation');
  await page.see(told);
  await page.press(status === 'pending' ? 'Cancel' : 'Yes');
  expect(invitations.all()).toHaveLength(before + 1);
});

test.each([
  ['as what a role', 'roles', 'returns lead', 'This role is called “Returns lead” by now.'],
  ['to what a store', 'stores', 'Harbour', '“Main” is called “Harbour” by now.'],
] as const)('nobody is invited %s was called before', async (_, kind, name, told) => {
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner' });
  const { roles, stores, invitations } = page.backend.data;
  const before = invitations.all().length;
  await page.press('Invite member');
  await fillIn(page, 'ada@example.com');
  await page.press('Next');
  if (kind === 'stores') stores.update(MAIN, { name });
  else roles.update(roles.find((role) => role.name === 'employee')?.id ?? 0, { name });
  await page.press('Send Invitation');
  await page.see(told);
  expect(invitations.all()).toHaveLength(before);
  await page.press('Send Invitation');
  await waitFor(() => expect(invitations.all()).toHaveLength(before + 1));
});

test('a refused invitation leads back to what was refused, with everything still there', async () => {
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner', params: { mode: 'create' } });
  await fillIn(page, 'cashier@acme.example');
  await page.press('Next');
  await page.press('Send Invitation');
  await page.see('This person is already a member.');
  expect(screen.getByLabelText('Email address').props.value).toBe('cashier@acme.example');
  await page.see('Main');
});

test('an invitation is taken back and sent again', async () => {
  const backend = createBackend();
  const { invitations } = backend.data;
  invitations.removeWhere(({ email }) => email !== 'invited@acme.example');
  const [invitation] = invitations.all();
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner', backend });
  await page.press('Cancel invitation');
  await page.see('No pending invitations');
  expect(invitation?.status).toBe('expired');
  await page.press('Expired 1');
  await page.press('Re-invite');
  await page.see('Pending 1');
});

test('an invitation that was accepted meanwhile is told as that when the list is opened again', async () => {
  const backend = createBackend();
  const { invitations } = backend.data;
  invitations.removeWhere(({ email }) => email !== 'invited@acme.example');
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner', backend });
  await page.see('Pending 1');
  await page.press('Invite member');
  await page.see('Member details');
  for (const { id } of invitations.all()) invitations.update(id, { status: 'accepted' });
  await fireEvent.press(screen.getAllByRole('button', { name: 'Back' }).at(-1) as never);
  await page.see('Accepted 1');
});

test('who may only look finds no buttons', async () => {
  const page = await openPage(OrganizationInvitationsPage, { as: 'manager' });
  await page.see('Cancel invitation');
  const role = page.backend.data.roles.find(({ name, organization }) => name === 'admin' && organization === 11);
  Object.assign(role ?? {}, {
    permissions: role?.permissions.filter((code) => code !== 'organization.members.manage'),
  });
  await page.restart();
  await page.see('invited@acme.example');
  await waitFor(() => expect(screen.queryByText('Cancel invitation')).toBeNull());
  expect(screen.queryByText('Invite member')).toBeNull();
});
