import { act, screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { ProfilePage } from './profile-page';

test('a changed name shows on the page, and what was typed in another window stays', async () => {
  const page = await openPage(ProfilePage, { as: 'owner' });
  const owner = page.backend.data.users.find(({ email }) => email === 'owner@acme.example');
  await page.press('Edit profile');
  await page.press('Phone number');
  await page.type('Phone number', '+2348000000000');
  await page.press('Close');
  await page.press('Full name');
  await page.type('First name', 'Ada');
  await page.press('Save');
  await page.see('Name updated');
  await page.see(`Ada ${owner?.last_name}`);
  await page.see('+2348000000000');
});

test('a profile window keeps its typed values while a link opens another page', async () => {
  const app = await openApp('/org/profile', { as: 'owner' });
  await app.press('Edit profile');
  await app.press('Full name');
  await app.type('First name', 'Ada');
  await act(async () => app.device.tapNotification({ route: '/org/notifications' }));
  await waitFor(() => expect(app.path()).toBe('/org/notifications'));
  await app.press('Back');
  await waitFor(() => expect(screen.getByDisplayValue('Ada')).toBeTruthy());
});

test('a changed address keeps its country', async () => {
  const page = await openPage(ProfilePage, { as: 'owner' });
  const owner = page.backend.data.users.find(({ email }) => email === 'owner@acme.example');
  await page.press('Edit profile');
  await page.press('Location');
  await page.type('Street address', '1 Marina Road');
  await page.press('Save');
  await page.see('Location updated');
  expect(owner?.address).toEqual({ country: 'NG', state: 'LA', city: 'ikeja', street: '1 Marina Road' });
});

test('the choice of stores shows where they are', async () => {
  const page = await openPage(ProfilePage, { as: 'cashier' });
  await page.press(/^Assigned store/);
  await page.see('48 Allen Avenue, Ikeja, Nigeria');
});

test('a failure to load invitations shows no error', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/invitations/pending/', status: 500 }]);
  const page = await openPage(ProfilePage, { as: 'owner', backend });
  await waitFor(() => expect(page.asked()).toContain('GET /invitations/pending/'));
  await expect(screen.findByText('Server error', {}, { timeout: 500 })).rejects.toThrow();
});
