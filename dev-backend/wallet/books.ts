import { formatPrice } from '@/core/formats/money';
import type { BankAccount } from '@/records/wallet';
import type { Data } from '../core/data';
import { hourMs } from '../core/days';
import { roundMoney, sum } from '../core/money';
import { notifyUser } from '../notifications/notify';
import type { WalletRow, WalletTransactionRow, WithdrawalRow } from './rows';

type Asset = WalletTransactionRow['asset_code'];

/** Credits count once they are completed, debits at once. */
export const balanceOf = (data: Data, user: number, asset: Asset = 'cash') =>
  sum(data.walletTransactions.where('user', user), (entry) => {
    if (entry.asset_code !== asset) return 0;
    if (entry.transaction_type === 'debit') return -entry.amount;
    return entry.status === 'completed' ? entry.amount : 0;
  });

export const pendingOf = (data: Data, user: number) =>
  sum(data.walletTransactions.where('user', user), (entry) =>
    entry.transaction_type === 'credit' && entry.status === 'pending' ? entry.amount : 0,
  );

export const isGivenBack = ({ status }: Pick<WithdrawalRow, 'status'>) => status === 'rejected' || status === 'failed';

type Entry = Omit<WalletTransactionRow, 'id' | 'asset_code' | 'payout'> & Partial<WalletTransactionRow>;

export const addTransaction = (data: Data, entry: Entry) =>
  data.walletTransactions.insert({ asset_code: 'cash', payout: null, ...entry });

export const feePercent = 1.5;
export const feeOf = (amount: number) => roundMoney((amount * feePercent) / 100);

type Payout = { user: number; amount: number; fee: number; bank_account: BankAccount; created_at: string };

/** Debits the amount at once, so that it cannot be spent twice. */
export function createPayout(data: Data, payout: Payout): WithdrawalRow {
  const row = data.withdrawals.insert({ ...payout, status: 'pending', ends: 'paid' });
  addTransaction(data, {
    user: payout.user,
    transaction_type: 'debit',
    source: 'withdrawal',
    status: 'pending',
    amount: payout.amount,
    description: `Withdrawal to ${payout.bank_account.bank_name}`,
    reference: `WD-${row.id}`,
    payout: row.id,
    created_at: payout.created_at,
  });
  return row;
}

/** Changes the status of a payout, and gives the amount back if it was rejected or failed. */
export function setPayoutStatus(data: Data, payout: WithdrawalRow, status: WithdrawalRow['status'], now: string): void {
  payout.status = status;
  const debit = data.walletTransactions.where('payout', payout.id)[0];
  if (debit && (status === 'paid' || isGivenBack(payout))) debit.status = 'completed';
  if (!isGivenBack(payout)) return;
  addTransaction(data, {
    user: payout.user,
    transaction_type: 'credit',
    source: 'reversal',
    status: 'completed',
    amount: payout.amount,
    description: `Withdrawal ${status}`,
    reference: `WD-${payout.id}-R`,
    payout: payout.id,
    created_at: now,
  });
}

/** A payout is processed after an hour, and ends after a day. */
function statusAfter({ created_at, ends }: WithdrawalRow, now: number): WithdrawalRow['status'] {
  const hours = (now - Date.parse(created_at)) / hourMs;
  if (hours < 1) return 'pending';
  return hours < 24 ? 'processing' : ends;
}

const news: Partial<Record<WithdrawalRow['status'], string>> = {
  paid: 'has been paid to your bank account',
  rejected: 'was rejected, and the money is back in your wallet',
  failed: 'did not come through, and the money is back in your wallet',
};

/** Updates a wallet to the current time: ends its freeze, and moves its payouts on. */
export function updateWallet(data: Data, wallet: WalletRow, now: string): void {
  const { user, unfreeze_scheduled_at } = wallet;
  if (unfreeze_scheduled_at && unfreeze_scheduled_at <= now) unfreeze(data, wallet);
  for (const payout of data.withdrawals.where('user', user)) {
    if (payout.status === 'paid' || isGivenBack(payout)) continue;
    const status = statusAfter(payout, Date.parse(now));
    if (status === payout.status) continue;
    setPayoutStatus(data, payout, status, now);
    if (!news[status]) continue;
    notifyUser({ data, now }, user, {
      type: `wallet.withdrawal.${status}`,
      title: `Withdrawal ${status}`,
      body: `Your withdrawal of ${formatPrice(payout.amount, 'NGN')} ${news[status]}.`,
      payload: { route: '/org/wallet/withdrawals' },
    });
  }
}

export function unfreeze(data: Data, wallet: WalletRow): void {
  const none = { freeze_unlock_at: null, freeze_duration_months: null, unfreeze_scheduled_at: null };
  data.wallets.update(wallet.id, { status: 'active', ...none });
}

/** Lists payouts that were debited or given back wrongly, and negative balances. */
export function findMistakes(data: Data): string[] {
  const payouts = data.withdrawals.all().flatMap((payout) => {
    const entries = data.walletTransactions.where('payout', payout.id);
    const booked = (type: WalletTransactionRow['transaction_type']) =>
      sum(entries, (entry) => (entry.transaction_type === type ? entry.amount : 0));
    const [taken, givenBack] = [booked('debit'), booked('credit')];
    const isRight = taken === payout.amount && givenBack === (isGivenBack(payout) ? payout.amount : 0);
    return isRight ? [] : [`Withdrawal ${payout.id} of ${payout.amount} took ${taken} and gave back ${givenBack}.`];
  });
  const balances = data.wallets.all().flatMap(({ user }) => {
    const balance = balanceOf(data, user);
    return balance < 0 ? [`User ${user} has ${balance} in their wallet.`] : [];
  });
  return [...payouts, ...balances];
}
