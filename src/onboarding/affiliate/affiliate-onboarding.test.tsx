import { waitFor } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';

test('an affiliate account that was created on another phone can be opened', async () => {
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

test('a user who has started to set up a business can become an affiliate', async () => {
  const backend = createBackend();
  const { users } = backend.data;
  const newcomer = users.find(({ email }) => email === 'newcomer@acme.example')?.id ?? 0;
  const person = { first_name: 'Halima', last_name: 'Sani', phone: '+2348031200117' };
  users.update(newcomer, { ...person, onboarding_intent: 'owner' });
  const app = await openApp('/onboarding/affiliate/profile', { as: 'newcomer', backend });
  await app.see('Complete setup');
  const answerLate = app.holdReplies('/users/me/');
  await app.press('Complete setup');
  await waitFor(() => expect(users.get(newcomer)?.onboarding_intent).toBe('affiliate'));
  await waitFor(() => expect(app.path()).toBe('/org/affiliate'));
  answerLate();
  await app.see('My Affiliate');
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(app.path()).toBe('/org/affiliate');
});
