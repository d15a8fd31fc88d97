import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { WalletSettingsPage } from './wallet-settings-page';

function prepare() {
  const backend = createBackend();
  const user = backend.data.users.find(({ email }) => email === 'affiliate@acme.example')?.id;
  const wallet = () => backend.data.wallets.find((row) => row.user === user);
  const changes = () => backend.calls.filter(({ method, path }) => method !== 'GET' && path.startsWith('/wallet/'));
  return { backend, wallet, changes };
}

const turnOn = async (name: string) => fireEvent(await screen.findByLabelText(name), 'valueChange', true);

test('without the wallet there is nothing to change', async () => {
  const { backend } = prepare();
  backend.setFaults([{ path: '/wallet/', status: 500 }]);
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  await page.see('Your wallet could not be loaded.');
  for (const name of ['Freeze Wallet', 'Transaction PIN', 'Biometric']) expect(screen.queryByText(name)).toBeNull();
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Freeze Wallet');
});

test('a PIN and a fingerprint stand before a freeze, each by itself', async () => {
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
  await page.type(/^Enter PIN/, '2580');
  await page.press('Confirm');
  await page.see('Wallet frozen');
  expect(wallet()).toMatchObject({ status: 'frozen', freeze_duration_months: 3 });
});

test('whoever mistypes their PIN as they change it is asked for it again', async () => {
  const backend = createBackend();
  await signedIn(backend, 'affiliate').call('POST', '/wallet/pin/', { pin: '2580' });
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  await page.press(/^Transaction PIN/);
  await page.press('Change PIN');
  const change = async (current: string) => {
    await page.type(/^Current PIN/, current);
    await page.press('Next');
    await page.type(/^New PIN/, '7391');
    await page.press('Next');
    await page.type(/^Confirm PIN/, '7391');
    await page.press('Confirm');
  };
  await change('2508');
  await page.see('This is not your transaction PIN.');
  await change('2580');
  await page.see('PIN updated');
});

test.each([
  ['no answer came', 0, /^No answer came/],
  ['the backend failed after it', 500, /^It isn't certain whether/],
])('a PIN that was removed though %s is not asked for again', async (_what, status, told) => {
  const { backend, wallet } = prepare();
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  await page.press(/^Transaction PIN/);
  await page.type(/^New PIN/, '2580');
  await page.press('Next');
  await page.type(/^Confirm PIN/, '2580');
  await page.press('Confirm');
  await page.press(/^Transaction PIN, PIN is set|PIN is set/);
  await page.press('Remove PIN');
  const { fetch } = backend;
  backend.fetch = async (...call) => {
    const reply = await fetch(...call);
    if (!String(call[0]).endsWith('/pin/clear/')) return reply;
    if (status) return Response.json({ detail: 'This is a fault.' }, { status });
    throw new TypeError('Network request failed');
  };
  await page.type(/^Enter PIN/, '2580');
  await page.press('Confirm');
  await page.see(told);
  await page.see('Protect withdrawals');
  expect(screen.queryByText('Remove transaction PIN')).toBeNull();
  expect(wallet()?.pin_hash).toBeNull();
});

test('no new PIN is asked for once another phone has set one', async () => {
  const { backend, wallet } = prepare();
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  await page.press(/^Transaction PIN/);
  await page.type(/^New PIN/, '2580');
  await page.press('Next');
  await page.type(/^Confirm PIN/, '2580');
  await signedIn(backend, 'affiliate').call('POST', '/wallet/pin/', { pin: '7391' });
  const other = wallet()?.pin_hash;
  await page.press('Confirm');
  await page.see('Enter your transaction PIN.');
  await page.see(/^PIN is set/);
  expect(screen.queryByText('Create transaction PIN')).toBeNull();
  expect(wallet()?.pin_hash).toBe(other);
});

test('a wallet that another phone has frozen anew is not unfrozen as if its term were over', async () => {
  const { backend, wallet } = prepare();
  const { call } = signedIn(backend, 'affiliate');
  const transaction_pin = '2580';
  await call('POST', '/wallet/pin/', { pin: transaction_pin });
  const freeze = { status: 'frozen', freeze_duration_months: 1, freeze_unlock_at: '2020-01-01T00:00:00Z' } as const;
  backend.data.wallets.update(wallet()?.id ?? 0, freeze);
  const page = await openPage(WalletSettingsPage, { as: 'affiliate', backend });
  const unfreeze = async (label: string) => {
    await fireEvent(await screen.findByLabelText('Freeze Wallet'), 'valueChange', false);
    await page.press(label);
    await page.type(/^Enter PIN/, transaction_pin);
  };
  await page.see(/^Term ended/);
  await unfreeze('Unfreeze now');
  await call('POST', '/wallet/self-freeze/', { frozen: false, transaction_pin });
  await call('POST', '/wallet/self-freeze/', { frozen: true, duration_months: 12, transaction_pin });
  await page.press('Confirm');
  await page.see(/^The freeze was changed meanwhile/);
  await page.see(/^Frozen for 12 months/);
  expect(screen.queryByText('Confirm unfreeze')).toBeNull();
  expect(wallet()?.unfreeze_scheduled_at).toBeFalsy();

  await unfreeze('Request unfreeze');
  await page.press('Confirm');
  await page.see(/^Unfreeze scheduled for/);
});
