import { waitFor } from '@testing-library/react-native';
import { openApp } from '@/testing/open-page';

test('an account that was made on another phone opens from here too', async () => {
  const app = await openApp('/onboarding', { as: 'newcomer' });
  await app.see('Looking to earn with Kelvaro?');
  const { users, referralProfiles } = app.backend.data;
  const newcomer = users.find(({ email }) => email === 'newcomer@acme.example')?.id;
  const profile = referralProfiles.find(({ user }) => user === newcomer)?.id ?? 0;
  referralProfiles.update(profile, { activated_at: new Date().toISOString() });

  await app.press('Looking to earn with Kelvaro?');
  await app.press('Go to my affiliate account');
  await waitFor(() => expect(app.path()).toBe('/org/affiliate'));
});
