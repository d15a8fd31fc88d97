import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { WalletSettingsPage } from './wallet-settings-page';

function prepare() {
  const backend = createBackend();
  const user = backend.data.users.find(({ email }) => email === 'affiliate@acme.example')?.id;
  const wallet = () => backend.data.wallets.find((row) => row.user === user);
  const changes = () => backend.calls.filter(({ method, path }) => method !== 'GET' && path.startsWith('/wallet/'));
  return { backend, wallet, changes };
}

const turnOn = async (name: string) => fireEvent(await screen.findByLabelText(name), 'valueChange', true);

test('nothing can be changed until the wallet is loaded', async () => {
  const { backend } = prepare();
  backend.setFaults([{ path: '/wallet/', status: 500 }]);
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  await page.see('Your wallet could not be loaded.');
  for (const name of ['Freeze Wallet', 'Transaction PIN', 'Biometric']) expect(screen.queryByText(name)).toBeNull();
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Freeze Wallet');
});

test('a freeze asks for the PIN and the fingerprint if the wallet has them', async () => {
  const { backend, wallet, changes } = prepare();
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  page.device.biometrics('success');
  await page.restart();
  await page.press(/^Transaction PIN/);
  await page.type(/^New PIN/, '2580');
  await page.press('Next');
  await page.type(/^Confirm PIN/, '2580');
  await page.press('Confirm');
  await page.see('Transaction PIN set');
  await page.see(/^PIN is set/);
  await turnOn('Biometric');
  await page.type(/^Enter PIN/, '2580');
  await page.press('Confirm');
  await page.see('Biometric enabled');

  page.device.biometrics('cancel');
  const before = changes().length;
  const freeze = async () => {
    await turnOn('Freeze Wallet');
    await page.press('Continue');
  };
  await waitFor(() => expect(screen.getByLabelText('Freeze Wallet').props.disabled).toBeFalsy());
  await freeze();
  await page.see('Biometric confirmation cancelled');
  expect(changes()).toHaveLength(before);

  page.device.biometrics('success');
  await freeze();
  await page.type(/^Enter PIN/, '1111');
  await page.press('Confirm');
  await page.see('This is not your transaction PIN.');
  expect(wallet()?.status).toBe('active');
  expect(screen.getByLabelText('Enter PIN, 4 of 4 digits entered')).toBeTruthy();
  await page.type(/^Enter PIN/, '2580');
  await page.press('Confirm');
  await page.see('Wallet frozen');
  expect(wallet()).toMatchObject({ status: 'frozen', freeze_duration_months: 3 });
});
