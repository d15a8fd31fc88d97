import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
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

test('invitations that can’t be counted disturb nobody', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/invitations/pending/', status: 500 }]);
  const page = await openPage(ProfilePage, { as: 'owner', backend });
  await waitFor(() => expect(page.asked()).toContain('GET /invitations/pending/'));
  await expect(screen.findByText('Server error', {}, { timeout: 500 })).rejects.toThrow();
});
