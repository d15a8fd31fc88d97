import { screen, waitFor } from '@testing-library/react-native';
import { useLocalAuth } from '@/core/session/auth-context';
import { openPage } from '@/testing/open-page';
import { AffiliateProfile } from './affiliate-profile';

let refetchUser: () => Promise<unknown>;
function ProfileOfWhoeverChanges() {
  refetchUser = useLocalAuth().refetchUser;
  return <AffiliateProfile />;
}

test('what is typed outlives changes elsewhere, which are kept too, seen or not', async () => {
  const page = await openPage(ProfileOfWhoeverChanges, { as: 'affiliate' });
  const { users } = page.backend.data;
  const halima = users.find(({ email }) => email === 'affiliate@acme.example');
  await page.press('Edit');
  await page.type('First name', 'Halimat');
  await page.type('Display name', '');
  users.update(halima?.id ?? 0, { phone: '+2348099999999' });
  await refetchUser();
  await page.see('+2348099999999');

  users.update(halima?.id ?? 0, { last_name: 'Sanusi' });
  page.backend.setFaults([{ method: 'PATCH', path: '/users/*/', times: 1, drop: 'reply' }]);
  await page.press('Save changes');
  await waitFor(() => expect(halima).toMatchObject({ first_name: 'Halimat', display_name: 'Halimat' }));
  expect(halima).toMatchObject({ phone: '+2348099999999', address: { country: 'NG', city: 'ikeja' } });
  await page.see('Your affiliate profile has been saved.');
  await page.see('Halimat Sanusi');
});

test('whoever has a business is led into no set-up of another', async () => {
  const page = await openPage(AffiliateProfile, { as: 'owner' });
  await page.see('Logout');
  expect(screen.queryByText('Manage your own business')).toBeNull();
  expect(screen.queryByText('Join a business')).toBeNull();
});
