import { screen, waitFor } from '@testing-library/react-native';
import { openApp } from '@/testing/open-page';

test('the next user of a phone sees nothing of the last one’s business', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.press('More');
  // Two organizations, and two stores.
  await waitFor(() => expect(screen.getAllByText('2 Total')).toHaveLength(2));
  await app.press('Logout');
  await app.press('Sign Out');
  await app.see('Welcome Back');

  await app.signIn('cashier');
  await app.press('More');
  await app.see('cashier@acme.example');
  await app.see('1 Total');
});
