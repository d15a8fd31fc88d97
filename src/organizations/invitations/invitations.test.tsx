import { screen, waitFor } from '@testing-library/react-native';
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

test('an invitation is entered in three steps and sent once', async () => {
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
  // The phone's back button leads to the previous step, not out of the page.
  DeviceEventEmitter.emit('hardwareBackPress');
  await screen.findByRole('checkbox', { name: 'Feed the cat', checked: true });
  await page.press('Next');

  const asked = page.asked().length;
  await page.doubleTap('Send Invitation');
  await page.see('Invitation sent successfully.');
  expect(page.asked()[asked]).toMatch(/^POST .*invitations/);
  expect(data.invitations.all()).toHaveLength(before + 1);
  expect(data.invitations.all().at(-1)).toMatchObject({ email: 'ada@example.com', stores: [MAIN], status: 'pending' });
  expect(data.invitations.all().at(-1)?.responsibilities).toHaveLength(2);
});

test('after a refusal the invitation keeps its values', async () => {
  const page = await openPage(OrganizationInvitationsPage, { as: 'owner', params: { mode: 'create' } });
  await fillIn(page, 'cashier@acme.example');
  await page.press('Next');
  await page.press('Send Invitation');
  await page.see('This person is already a member.');
  await page.see('cashier@acme.example');
  await page.see('Main');
});

test('an invitation is cancelled and sent again', async () => {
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

test('a user without the permission sees no buttons', async () => {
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
