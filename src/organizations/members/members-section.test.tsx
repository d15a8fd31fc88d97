import { screen } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { MembersSection } from './members-section';

test('the list shows names, roles and dates, and former members under "Past"', async () => {
  const backend = createBackend();
  const { members, users } = backend.data;
  const cashier = users.find(({ email }) => email === 'cashier@acme.example');
  const membership = members.where('user', cashier?.id ?? 0)[0];
  if (membership) membership.joined_at = new Date().toISOString();

  const page = await openPage(MembersSection, { as: 'manager', backend });
  await page.see('You');
  await page.see('Samuel Adeyemi');
  await page.see('Employee  •  Joined a few seconds ago');
  await page.see('Invite new member');

  await page.press('Past');
  await page.see('Kemi Lawal');
  expect(screen.queryByText('Samuel Adeyemi')).toBeNull();
  expect(screen.queryByText('Invite new member')).toBeNull();

  await page.press('Active');
  await page.press('View member invitations');
  expect(page.path()).toBe('/org/manager/organization/invitations');
});
