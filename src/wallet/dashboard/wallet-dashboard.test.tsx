/*
 * Opens the dashboard against a test backend and checks what a user sees and where a press leads,
 * once after a server error and once with a frozen wallet.
 */
import { screen } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { WalletDashboardPage } from './wallet-dashboard-page';

test('a failed load shows an error instead of an empty wallet', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/wallet/', status: 500 }]);
  const page = await openPage(WalletDashboardPage, { as: 'affiliate', backend });
  await page.see('Your wallet could not be loaded.');
  // A missing balance would be formatted as zero, so the balance part must not be drawn at all.
  expect(screen.queryByText('Available Balance')).toBeNull();
  expect(screen.queryByText('Withdraw')).toBeNull();
  // The fault has to go before the retry, or the second load would fail as well.
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Available Balance');
  await page.press('Withdraw');
  expect(page.path()).toBe('/org/wallet/withdrawals/request');
});

test('a frozen wallet cannot pay out, and its transactions can still be opened', async () => {
  const backend = createBackend();
  for (const { id } of backend.data.wallets.all()) backend.data.wallets.update(id, { status: 'frozen' });
  const page = await openPage(WalletDashboardPage, { as: 'affiliate', backend });
  await page.see('This wallet is frozen. Withdrawals are disabled.');
  await page.press('Withdraw');
  // The path is unchanged, because the disabled button ignores the press.
  expect(page.path()).toBe('/page');
  await page.press(/^Pending/);
  expect(page.path()).toBe('/org/wallet/transactions');
});
