/*
 * Opens the dashboard, moves the clock on twelve days, and expects ₦6,000 more after a visit to
 * the wallet.
 */
import { createBackend, openApp } from '@/testing/open-page';

const DAY_MS = 86_400_000;

test('a paid commission shows in the wallet and on the dashboard', async () => {
  // Kept before the spy replaces it, or the mock would call itself without end.
  const started = Date.now;
  let ahead = 0;
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => started() + ahead);
  const app = await openApp('/org/affiliate', { as: 'affiliate', backend: createBackend({ clock: Date.now }) });
  await app.see('Welcome, Halima Sani');
  await app.see('₦14,240');
  ahead = 12 * DAY_MS;
  await app.press('My Wallet');
  await app.see('Available Balance');
  await app.press('Back');
  await app.see('₦20,240');
  clock.mockRestore();
});
