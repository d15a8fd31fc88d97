/*
 * Manages the bank accounts that a user can be paid to, and looks up the holder of an account
 * number. Adding an account, or pointing one at another bank or number, first asks lookUp for the
 * holder and compares the name. A new account starts unverified; the resolve route sets that mark
 * when it is given the id of a saved account. Changes that make an account the default go through
 * makeDefault, which clears the mark on the user’s others.
 */
import { z } from 'zod';
import type { BankAccount, BankResolveResult } from '@/records/wallet';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { invalid, refusal } from '../core/refusal';
import { created, del, get, patch, post } from '../core/route';
import type { UserRow } from '../users/rows';
import { banks, holderOf, isPaidTo } from './banks';
import type { BankAccountRow } from './rows';

const own = { access: 'user' } as const;
/**
 * Kept as text, because a number would lose its leading zeros.
 */
const account_number = z.string().regex(/^\d{10}$/, 'must have 10 digits');
const accountBody = json({
  bank_name: filled,
  account_name: filled,
  account_number,
  bank_code: filled,
  is_default: z.boolean(),
});

const accountsOf = (data: Data, user: number) => data.bankAccounts.filter((row) => row.user === user);

/**
 * The bank is checked before the number, so a request with both wrong hears about the bank first.
 * Each error names its field, which lets a form show it in the right place.
 */
const lookUp = (user: UserRow, bankCode: string, number: string) => {
  if (!banks.some(({ code }) => code === bankCode)) throw invalid({ bank_code: 'There is no such bank.' });
  const holder = holderOf(user, number);
  if (!holder) throw invalid({ account_number: 'This bank has no such account. Check the number.' });
  return holder;
};

function checkAccount(user: UserRow, account: Omit<BankAccount, 'id' | 'is_verified'>): void {
  const holder = lookUp(user, account.bank_code, account.account_number);
  // The names must match exactly, so a difference in case or spacing is refused too. The message
  // gives the name that would be accepted.
  if (holder !== account.account_name)
    throw invalid({ account_name: `The bank says that this is ${holder}’s account.` });
}

/**
 * Compares objects, not ids, and writes to the rows in place. The account must therefore be the
 * stored row itself: with a copy, no account would end up as the default.
 */
function makeDefault(data: Data, account: BankAccountRow): void {
  for (const other of accountsOf(data, account.user)) other.is_default = other === account;
}

export const accountRoutes = [
  get('/wallet/bank-accounts/', own, ({ data, user }) => accountsOf(data, user.id)),

  post('/wallet/bank-accounts/', { ...own, body: accountBody }, ({ data, user, body }) => {
    checkAccount(user, body);
    // Has to be read before the insert, since afterwards the list is never empty.
    const isFirst = !accountsOf(data, user.id).length;
    const account = data.bankAccounts.insert({ ...body, user: user.id, is_verified: false });
    // The first account becomes the default even if the body says otherwise, so that a user with
    // one account has a default.
    if (isFirst || body.is_default) makeDefault(data, account);
    return created(account);
  }),

  patch('/wallet/bank-accounts/:bankAccountId/', { ...own, body: accountBody }, ({ data, user, bankAccount, body }) => {
    // An unchanged bank is accepted even if it has left the list.
    const isSame = body.bank_code === bankAccount.bank_code && body.account_number === bankAccount.account_number;
    // The comparison above is made before the update, while the row still holds the old bank and
    // number.
    if (!isSame) checkAccount(user, body);
    // Verification belongs to one bank and number. It survives a new label for the same account
    // but is lost as soon as either of the two changes.
    data.bankAccounts.update(bankAccount.id, { ...body, is_verified: isSame && bankAccount.is_verified });
    if (body.is_default) makeDefault(data, bankAccount);
    return bankAccount;
  }),

  del('/wallet/bank-accounts/:bankAccountId/', own, ({ data, user, bankAccount }) => {
    // Removed first, so that the account can’t be picked as its own successor below.
    data.bankAccounts.remove(bankAccount.id);
    const left = accountsOf(data, user.id);
    // A verified account is preferred, otherwise the first one left. With none left there is
    // nothing to mark.
    const next = left.find((account) => account.is_verified) ?? left[0];
    if (bankAccount.is_default && next) makeDefault(data, next);
  }),

  post('/wallet/bank-accounts/:bankAccountId/set_default/', own, ({ data, bankAccount }) =>
    makeDefault(data, bankAccount),
  ),

  get('/payments/banks', own, () => banks),

  post(
    '/payments/banks/resolve',
    {
      ...own,
      body: json({
        account_number,
        bank_code: filled,
        bank_account_id: z.number().optional(),
        bank_name: filled.optional(),
      }),
    },
    ({ data, user, body }): BankResolveResult => {
      // Runs for both uses of the route, so an unknown bank or number is refused before any saved
      // account is touched.
      const account_name = lookUp(user, body.bank_code, body.account_number);
      // Without an id this is a plain lookup, for an account not saved yet, and nothing is stored.
      if (body.bank_account_id === undefined) return { account_name, is_verified: false };
      const account = data.bankAccounts.get(body.bank_account_id);
      const isSame = account?.bank_code === body.bank_code && account.account_number === body.account_number;
      // A missing account, one of another user and one with different details all get the same
      // answer, which doesn’t tell whether the id exists.
      if (account?.user !== user.id || !isSame) throw refusal(400, 'You have no such bank account.');
      const is_verified = isPaidTo(account.account_number);
      // Saves the holder’s name as the bank gives it, along with the outcome, so a repeated call
      // can also take the verified mark away.
      data.bankAccounts.update(account.id, { account_name, is_verified });
      return { account_name, is_verified };
    },
  ),
];
