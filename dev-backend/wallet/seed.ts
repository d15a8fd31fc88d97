import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { cents } from '../core/money';
import type { UserRow } from '../users/rows';
import { accountRecord } from './accounts';
import { banks, holderOf } from './banks';
import { book, bookPayout, movePayout } from './books';
import { newWallet } from './protection';
import type { WithdrawalRow } from './rows';

/** Two people have earned something and were paid some of it; everybody else's wallet is empty. */
export function seedWallets({ data, people, now }: Seeding): void {
  const daysAgo = (days: number) => new Date(now - days * dayMs).toISOString();
  for (const person of Object.values(people)) data.wallets.insert(newWallet(person.id));

  for (const commission of data.commissions.filter(({ status }) => status === 'paid')) {
    const entry = book(data, {
      user: data.referralProfiles.get(commission.profile)?.user ?? 0,
      transaction_type: 'credit',
      source: 'referral',
      status: 'completed',
      amount: cents(commission.amount),
      description: `Commission for ${data.organizations.get(commission.organization)?.name}`,
      reference: commission.wallet_reference,
      created_at: commission.paid_at ?? commission.created_at,
      metadata: { plan: commission.plan_name ?? null, level: commission.level },
    });
    commission.wallet_transaction_id = entry.id;
  }

  const earn = (
    user: UserRow,
    source: string,
    description: string,
    amount: number,
    days: number,
    status = 'completed',
  ) =>
    book(data, {
      user: user.id,
      transaction_type: 'credit',
      source,
      status,
      amount,
      description,
      reference: `KV-${user.id}-${days}`,
      created_at: daysAgo(days),
    });
  const addAccount = (user: UserRow, bank: number, account_number: string, is_verified: boolean) =>
    data.bankAccounts.insert({
      user: user.id,
      bank_name: banks[bank]?.name ?? '',
      bank_code: banks[bank]?.code ?? '',
      account_number,
      account_name: holderOf(user, account_number) ?? '',
      is_default: is_verified,
      is_verified,
    });

  for (const [user, firstBank] of [
    [people.affiliate, 2],
    [people.owner, 4],
  ] as const) {
    earn(user, 'bonus', 'Welcome bonus', 20_000, 85);
    const account = addAccount(user, firstBank, `01234${user.id}6`.slice(0, 10).padEnd(10, '7'), true);
    addAccount(user, 0, `20765${user.id}4`.slice(0, 10).padEnd(10, '3'), false);
    const payOut = (amount: number, days: number, status: WithdrawalRow['status']) => {
      const fee = cents(amount * 0.015);
      const created_at = daysAgo(days);
      const payout = bookPayout(data, { user: user.id, amount, fee, bank_account: accountRecord(account), created_at });
      movePayout(data, payout, status, daysAgo(days - 1));
    };
    payOut(5_000, 60, 'paid');
    payOut(8_000, 41, 'rejected');
    payOut(8_000, 38, 'paid');
    earn(user, 'cashback', 'Cashback on your plan', 12_500.5, 20);
    earn(user, 'bonus', '', 1_500, 2, 'pending');
    book(data, {
      user: user.id,
      transaction_type: 'credit',
      source: 'bonus',
      status: 'completed',
      amount: 120,
      asset_code: 'point',
      description: 'Points for a complete profile',
      created_at: daysAgo(80),
    });
  }
}
