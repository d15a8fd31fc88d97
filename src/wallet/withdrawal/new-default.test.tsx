import { act, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { createBackend, openApp } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';

test.each(['list', 'form', 'added'])('money goes to the account that was just made the default: %s', async (way) => {
  const backend = createBackend();
  const { user } = signedIn(backend, 'owner');
  const wallet = backend.data.wallets.find((row) => row.user === user.id);
  backend.data.wallets.update(wallet?.id ?? 0, { weekly_allowance: null });
  const [first] = backend.data.bankAccounts.where('user', user.id).filter(({ is_default }) => is_default);
  for (const one of backend.data.bankAccounts.where('user', user.id))
    if (one !== first) backend.data.bankAccounts.remove(one.id);
  const { id: _, ...copy } = first as NonNullable<typeof first>;
  if (way !== 'added') {
    const account_number = '0099887766';
    backend.data.bankAccounts.insert({ ...copy, bank_name: 'Other Bank', account_number, is_default: false });
  }
  const latest = () => backend.data.bankAccounts.where('user', user.id).at(-1);

  const page = await openApp('/org/wallet/bank-accounts', { as: 'owner', backend });
  const calls = {
    list: { method: 'POST', path: '/wallet/bank-accounts/*/set_default/' },
    form: { method: 'PATCH', path: '/wallet/bank-accounts/*/' },
    added: { method: 'POST', path: '/payments/banks/resolve' },
  };
  if (way === 'form') await page.press('Other Bank');
  if (way === 'added') {
    await page.press('Add');
    await page.press('Bank');
    await page.press('Zenith Bank');
    await page.type('Account number', '3344556677');
    await page.press('Resolve name');
    await page.see('Name resolved');
  }
  if (way !== 'list') await page.press('Set as default');
  const call = calls[way as keyof typeof calls];
  const arrive = page.holdCall(call);
  const before = page.asked().length;
  await page.press({ list: 'Set Default', form: 'Save', added: 'Add' }[way] ?? '');
  const isIt = (one: string) => new RegExp(`^${call.method} ${call.path.replace('*', '.*')}$`).test(one);
  await waitFor(() => expect(page.asked().slice(before).some(isIt)).toBe(true));
  // The list is slow to come again.
  const answer = page.holdCall({ method: 'GET', path: '/wallet/bank-accounts/' });
  arrive();
  await page.see(
    { list: 'Default bank updated', form: 'Bank account updated', added: 'Bank account added' }[way] ?? '',
  );
  expect(latest()).toMatchObject({ is_default: true, is_verified: true });

  await act(async () => router.navigate(workspaceRoutes.walletWithdrawalRequest()));
  await new Promise((resolve) => setTimeout(resolve, 500));
  answer();
  await page.type('Amount', '2000');
  await page.see('₦1,970');
  await page.press('Submit');
  await page.see('Withdrawal requested');
  const made = backend.data.withdrawals.where('user', user.id).at(-1);
  expect(made).toMatchObject({ amount: 2000, bank_account: { id: latest()?.id } });
});
