import { waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { BankAccountFormPage } from './bank-account-form-page';

const NUMBER = '3344556677';

async function openFilledForm(number = NUMBER) {
  const backend = createBackend();
  const page = await openPage(BankAccountFormPage, { as: 'affiliate', backend });
  await page.press('Bank');
  await page.press('Zenith Bank');
  await page.type('Account number', number);
  return { ...page, stored: () => backend.data.bankAccounts.filter(({ account_number }) => account_number === number) };
}

test('an account is stored with the name that the provider gives, and verified for payouts', async () => {
  const { press, see, stored } = await openFilledForm();
  await press('Add');
  await see('Resolve the account name with Paystack before saving');
  await press('Resolve name');
  await see('Name resolved');
  await press('Add');
  await see('Bank account added');
  expect(stored()).toMatchObject([{ account_number: NUMBER, account_name: 'SANI HALIMA', is_verified: true }]);
});

test('an account that the provider does not pay to is stored, and the user is told', async () => {
  const { press, see, stored } = await openFilledForm('3344556999');
  await press('Resolve name');
  await see('Name resolved');
  await press('Add');
  await see('Paystack could not verify this bank account. It cannot be used for payouts yet.');
  expect(stored()).toMatchObject([{ is_verified: false }]);
});

test('a verified account that becomes the default needs no new verification', async () => {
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
