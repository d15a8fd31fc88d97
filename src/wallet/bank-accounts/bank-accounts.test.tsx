import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { openLink } from '@/core/routes/go-to';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { BankAccountFormPage } from './bank-account-form-page';
import { BankAccountsPage } from './bank-accounts-page';

const NUMBER = '3344556677';

async function openForm(params = {}) {
  const backend = createBackend();
  const page = await openPage(BankAccountFormPage, { as: 'affiliate', backend, params });
  const stored = () => backend.data.bankAccounts.filter(({ account_number }) => /^33445/.test(account_number));
  return { ...page, stored };
}

async function openFilledForm(number = NUMBER) {
  const page = await openForm();
  await page.press('Bank');
  await page.press('Zenith Bank');
  await page.type('Account number', number);
  return page;
}

test('an account is one account, though both answers got lost, and payable in the end', async () => {
  const { backend, press, see, stored } = await openFilledForm();
  // The first one becomes the default, whatever was asked for.
  backend.data.bankAccounts.clear();
  await press('Add');
  await see('Resolve the account name with Paystack before saving');
  await press('Resolve name');
  await see('Name resolved');
  backend.setFaults([
    { method: 'POST', path: '/wallet/bank-accounts/', drop: 'reply' },
    { method: 'POST', path: '/payments/banks/resolve', drop: 'reply' },
  ]);
  await press('Add');
  await see(/^No answer came/);
  backend.setFaults([]);
  await press('Add');
  await see('Bank account added');
  expect(stored()).toMatchObject([{ account_number: NUMBER, account_name: 'SANI HALIMA', is_verified: true }]);
});

test.each([
  ['with its number corrected, is another account', '3399556677', true, 2],
  ['as the default, is the one that is there', NUMBER, false, 1],
])('what is added after a lost answer, %s', async (_what, number, isFirstDefault, made) => {
  const { backend, press, type, see } = await openFilledForm();
  const path = '/wallet/bank-accounts/';
  const count = backend.data.bankAccounts.all().length;
  await press('Resolve name');
  await see('Name resolved');
  if (isFirstDefault) await press('Set as default');
  backend.setFaults([
    { method: 'POST', path, drop: 'reply', times: 1 },
    { method: 'GET', path, times: 1 },
    { method: 'GET', path, drop: 'request' },
  ]);
  await press('Add');
  await see(/^No answer came/);
  backend.setFaults([]);
  if (!isFirstDefault) await press('Set as default');
  await type('Account number', number);
  await press('Resolve name');
  await see('Name resolved');
  await press('Add');
  const wanted = { account_number: number, is_default: true, is_verified: true };
  await waitFor(() => expect(backend.data.bankAccounts.all().at(-1)).toMatchObject(wanted));
  expect(backend.data.bankAccounts.all()).toHaveLength(count + made);
  expect(screen.queryByText(/Is this yours|An earlier one may have been done/)).toBeNull();
});

test('a name counts for the number that it was asked for only', async () => {
  const { holdReplies, press, type, see } = await openFilledForm();
  const answer = holdReplies('/payments/banks/resolve');
  await press('Resolve name');
  await type('Account number', '3344556678');
  answer();
  await waitFor(() => expect(screen.getByRole('button', { name: 'Resolve name' })).toBeEnabled());
  expect(screen.queryByDisplayValue('SANI HALIMA')).toBeNull();
  expect(screen.queryByText(/^Account name resolved/)).toBeNull();
  await see('Unverified');
});

test('an account that the provider does not pay to is kept, and the user is told', async () => {
  const { press, see, stored } = await openFilledForm('3344556999');
  await press('Resolve name');
  await see('Name resolved');
  await press('Add');
  await see('Paystack could not verify this bank account. It cannot be used for payouts yet.');
  await press('Add');
  await see('Paystack could not verify this bank account. It cannot be used for payouts yet.');
  expect(stored()).toMatchObject([{ is_verified: false }]);
});

test('a verified account changed in nothing but its place needs no new verification', async () => {
  const backend = createBackend();
  const user = backend.data.users.find(({ email }) => email === 'affiliate@acme.example')?.id;
  const account = backend.data.bankAccounts.find((row) => row.user === user && row.is_verified);
  backend.data.bankAccounts.update(account?.id ?? 0, { is_default: false, bank_code: '999', bank_name: 'Old Bank' });
  const page = await openPage(BankAccountFormPage, { as: 'affiliate', backend, params: { id: account?.id } });
  // The bank has left the provider's list.
  await page.see('Old Bank');
  await page.press('Set as default');
  await page.press('Save');
  await page.see('Bank account updated');
  await waitFor(() => expect(account).toMatchObject({ is_default: true, is_verified: true, bank_name: 'Old Bank' }));
  expect(page.asked()).not.toContain('POST /payments/banks/resolve');
});

test('of two accounts that are made the default, the one that was pressed last is it, however slow the first', async () => {
  const backend = createBackend();
  const { bankAccounts } = backend.data;
  const user = backend.data.users.find(({ email }) => email.startsWith('affiliate@'))?.id ?? 0;
  const [known] = bankAccounts.filter((one) => one.user === user);
  if (!known) throw new Error('There is no account');
  const { id: _, ...like } = known;
  bankAccounts.clear();
  for (const bank_name of ['Old Bank', 'Slow Bank', 'Last Bank']) {
    bankAccounts.insert({ ...like, bank_name, is_default: bank_name === 'Old Bank' });
  }
  const { see } = await openPage(BankAccountsPage, { as: 'affiliate', backend });
  await see('Last Bank');
  const path = '/wallet/bank-accounts/*/set_default/';
  backend.setFaults([{ method: 'POST', path, delayMs: 500, times: 1 }]);
  for (const button of screen.getAllByRole('button', { name: 'Set Default' })) await fireEvent.press(button);
  const answered = () => backend.calls.filter((call) => /set_default/.test(call.path) && call.status);
  await waitFor(() => expect(answered()).toHaveLength(2));
  expect(bankAccounts.find((one) => one.is_default)?.bank_name).toBe('Last Bank');
});

test('an account that was changed meanwhile is not deleted unseen', async () => {
  const backend = createBackend();
  const { bankAccounts } = backend.data;
  const user = backend.data.users.find(({ email }) => email.startsWith('affiliate@'))?.id;
  const [account] = bankAccounts.filter((one) => one.user === user);
  bankAccounts.removeWhere(({ id }) => id !== account?.id);
  const { press, see } = await openPage(BankAccountsPage, { as: 'affiliate', backend });
  await press('Delete');
  bankAccounts.update(account?.id ?? 0, { account_number: '0011223344' });
  await press('Delete');
  await see(/^This was changed meanwhile/);
  expect(bankAccounts.get(account?.id)).toBeDefined();
});

test('whether to add another account is not asked over another page', async () => {
  const backend = createBackend();
  const path = '/wallet/bank-accounts/';
  const { bankAccounts, users } = backend.data;
  const [known] = bankAccounts.all();
  const user = users.find(({ email }) => email.startsWith('owner@'))?.id;
  if (!known || !user) throw new Error('There is no account');
  const { id: _, ...like } = known;
  bankAccounts.clear();
  for (const bank_name of ['Old Bank', 'Slow Bank'])
    bankAccounts.insert({ ...like, user, bank_name, is_default: bank_name === 'Old Bank' });
  const page = await openApp('/org/wallet/bank-accounts', { as: 'owner', backend });
  const fill = async (number: string) => {
    await page.press('Add');
    await page.press('Bank');
    await page.press('Zenith Bank');
    await page.type('Account number', number);
    await page.press('Resolve name');
    await page.see('Name resolved');
  };
  await fill(NUMBER);
  backend.setFaults([
    { method: 'POST', path, drop: 'reply', times: 1 },
    { method: 'GET', path, times: 1 },
    { method: 'GET', path, drop: 'request' },
  ]);
  await page.press('Add');
  await page.see(/^No answer came/);
  backend.setFaults([]);
  await page.restart();
  // Another account is still becoming the default: the new one waits for that.
  const goOn = page.holdCall({ method: 'POST', path: `${path}*/set_default/` });
  const [slow] = await screen.findAllByRole('button', { name: 'Set Default' });
  if (slow) await fireEvent.press(slow);
  await fill('3344556699');
  await page.press('Add');
  await act(async () => openLink('/org/notifications'));
  await waitFor(() => expect(page.path()).toBe('/org/notifications'));
  goOn();
  await page.see(/An earlier one may have been done|not sent/);
  expect(screen.queryByText('An earlier one may have been done')).toBeNull();
});

test('what is told late of an account is not taken for the expense that was entered last', async () => {
  const page = await openApp('/org/wallet/bank-accounts', { as: 'owner' });
  await page.press('Add');
  await page.press('Bank');
  await page.press('Zenith Bank');
  await page.type('Account number', NUMBER);
  await page.press('Resolve name');
  await page.see('Name resolved');
  const lose = page.holdCall({ method: 'POST', path: '/wallet/bank-accounts/', status: 500 });
  await page.press('Add');
  await act(async () => openLink('/org/manager/expenses/record'));
  await page.type('Title', 'Ice');
  await page.type('Amount', '900');
  await page.press('Category');
  await page.press('Transport');
  await page.press('Record expense');
  await waitFor(() => expect(page.backend.data.expenses.filter(({ title }) => title === 'Ice')).toHaveLength(1));
  lose();
  const [told] = await page.see(/certain whether this was done|No answer came/);
  expect(told).toHaveTextContent(/^Add Bank/);
});
