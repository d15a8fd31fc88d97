import type { PaymentBank } from '@/records/wallet';
import type { Seeding } from '../core/feature';
import { banks, holderOf } from './banks';
import { addTransaction, createPayout, feeOf, setPayoutStatus } from './books';
import { newWallet } from './protection';
import type { WalletTransactionRow, WithdrawalRow } from './rows';

/** Two users have earnings and payouts. All other wallets are empty. */
export function seedWallets({ data, people, daysAgo }: Seeding): void {
  for (const person of Object.values(people)) data.wallets.insert(newWallet(person.id));

  const { owner, affiliate } = people;
  const earn = (source: string, amount: number, days: number, more: Partial<WalletTransactionRow> = {}) =>
    addTransaction(data, {
      user: owner.id,
      transaction_type: 'credit',
      source,
      status: 'completed',
      amount,
      reference: `KV-${owner.id}-${days}`,
      created_at: daysAgo(days),
      ...more,
    });
  earn('bonus', 20_000, 85, { description: 'Welcome bonus' });
  earn('bonus', 120, 80, { description: 'A complete profile', asset_code: 'point' });

  for (const [user, verified, unverified] of [
    [affiliate, '0123456789', '2076512345'],
    [owner, '1029384756', '2093847561'],
  ] as const) {
    const addAccount = (bank: PaymentBank | undefined, account_number: string, is_verified: boolean) =>
      data.bankAccounts.insert({
        user: user.id,
        bank_name: bank?.name ?? '',
        bank_code: bank?.code ?? '',
        account_number,
        account_name: holderOf(user, account_number) ?? '',
        is_default: is_verified,
        is_verified,
      });
    const account = addAccount(banks[2], verified, true);
    addAccount(banks[0], unverified, false);
    const payOut = (amount: number, days: number, status: WithdrawalRow['status']) => {
      const payout = createPayout(data, {
        user: user.id,
        amount,
        fee: feeOf(amount),
        bank_account: { ...account },
        created_at: daysAgo(days),
      });
      setPayoutStatus(data, payout, status, daysAgo(days - 1));
    };
    payOut(5_000, 60, 'paid');
    payOut(8_000, 41, 'rejected');
    payOut(8_000, 38, 'paid');
  }
  earn('cashback', 12_500.5, 20, { description: 'Cashback on your plan' });
  earn('bonus', 1_500, 2, { status: 'pending' });
}
