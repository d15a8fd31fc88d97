import { waitFor } from '@testing-library/react-native';
import { openApp } from '@/testing/open-page';

test("an affiliate's tap on an invitation's notification opens the invitation", async () => {
  const app = await openApp('/', { as: 'affiliate' });
  await app.see('My Affiliate');
  const { calls, data } = app.backend;
  await waitFor(() => expect(calls.some(({ path }) => path === '/notifications/push-token/')).toBe(true));
  const invitation = data.invitations.find(({ email }) => email === 'invited@acme.example')?.id ?? 0;
  data.invitations.update(invitation, { email: 'affiliate@acme.example' });

  app.device.tapNotification({ route: '/(app)/(root)/onboarding/membership/invitations' });
  await app.press('Continue');
  await app.see('Pending Invitations');
  await app.press('Acme Stores');
  await app.see('Accept Invitation');
});
