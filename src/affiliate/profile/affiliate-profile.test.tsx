import { screen, waitFor } from '@testing-library/react-native';
import { openPage } from '@/testing/open-page';
import { AffiliateProfile } from './affiliate-profile';

test('an edited profile is saved, and an empty display name becomes the first name', async () => {
  const page = await openPage(AffiliateProfile, { as: 'affiliate' });
  const halima = page.backend.data.users.find(({ email }) => email === 'affiliate@acme.example');
  await page.press('Edit');
  await page.type('First name', 'Halimat');
  await page.type('Display name', '');
  await page.press('Save changes');
  await page.see('Your affiliate profile has been saved.');
  await waitFor(() => expect(screen.queryByText('Edit Affiliate Profile')).toBeNull());
  expect(halima).toMatchObject({
    first_name: 'Halimat',
    display_name: 'Halimat',
    address: { country: 'NG', city: 'ikeja' },
  });
});

test('members of a business cannot set up another one here', async () => {
  const page = await openPage(AffiliateProfile, { as: 'owner' });
  await page.see('Logout');
  expect(screen.queryByText('Manage your own business')).toBeNull();
  expect(screen.queryByText('Join a business')).toBeNull();
});
