/*
 * Plays an affiliate's writes to bank accounts and to the PIN of a wallet; as none of them is made
 * by an owner, conditionsOf adds no move to another business.
 */
import { BankAccountFormPage } from '@/wallet/bank-accounts/bank-account-form-page';
import { BankAccountsPage } from '@/wallet/bank-accounts/bank-accounts-page';
import { WalletSettingsPage } from '@/wallet/settings/wallet-settings-page';
import type { Write } from './play';

export const money: Write[] = [
  {
    name: 'a bank account',
    as: 'affiliate',
    page: BankAccountFormPage,
    enter: async ({ press, type, see }) => {
      await press('Bank');
      await press('Zenith Bank');
      await type('Account number', '3344556677');
      await press('Resolve name');
      await see('Name resolved');
    },
    press: ['Add'],
    call: /^POST \/wallet\/bank-accounts\/$/,
    done: ({ bankAccounts }) => bankAccounts.all().length,
    record: {
      in: 'bankAccounts',
      isOne: true,
      corrected: { is_verified: true },
      // A function, since the new number also has to be resolved. playStory then has no text to
      // look for, and checks that one more account was made and the first left as it was.
      other: async ({ type, press, see }) => {
        await type('Account number', '3344556688');
        await press('Resolve name');
        await see('Name resolved');
      },
    },
  },
  {
    name: 'a bank account is deleted',
    as: 'affiliate',
    page: BankAccountsPage,
    // Keeps the first of the user's accounts and removes the rest: of three, two go. The first
    // count is taken after this, so these removals are not in it.
    prepare: ({ bankAccounts, users }) => {
      const user = users.find(({ email }) => email === 'affiliate@acme.example')?.id;
      const [, ...others] = bankAccounts.filter((account) => account.user === user);
      for (const { id } of others) bankAccounts.remove(id);
    },
    press: ['Delete', 'Delete'],
    call: /^DELETE \/wallet\/bank-accounts\/\d+\/$/,
    done: ({ bankAccounts }) => -bankAccounts.all().length,
    isChange: true,
  },
  {
    name: 'a PIN',
    as: 'affiliate',
    page: WalletSettingsPage,
    enter: async ({ press, type }) => {
      await press(/^Transaction PIN/);
      await type(/^New PIN/, '2580');
      await press('Next');
      await type(/^Confirm PIN/, '2580');
    },
    press: ['Confirm'],
    call: /^POST \/wallet\/pin\/$/,
    // Needs a wallet that has no PIN at the start; setting it twice still gives 1.
    done: ({ wallets }) => wallets.filter(({ pin_hash }) => Boolean(pin_hash)).length,
    isChange: true,
  },
];
