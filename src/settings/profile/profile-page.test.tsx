import { openPage } from '@/testing/open-page';
import { ProfilePage } from './profile-page';

test('a changed name is saved, and shows on the page', async () => {
  const page = await openPage(ProfilePage, { as: 'owner' });
  await page.press('Edit profile');
  await page.press('Full name');
  await page.type('First name', 'Ada');
  await page.press('Save');
  await page.see('Name updated');
  await page.see('Ada Okafor');
  expect(page.backend.data.users.find(({ email }) => email === 'owner@acme.example')?.first_name).toBe('Ada');
});
