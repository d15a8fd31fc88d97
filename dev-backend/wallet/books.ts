import type { BankAccount } from '@/records/wallet';
import type { Data } from '../core/data';
import { hourMs } from '../core/days';
import { cents, sum } from '../core/money';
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

export const book = (data: Data, entry: Entry) =>
  data.walletTransactions.insert({ asset_code: 'cash', payout: null, ...entry });

/** The fee of wallets without a `fee_percent` of their own. */
export const feePercent = 1.5;

export const feeOf = (amount: number, { fee_percent = feePercent }: Pick<WalletRow, 'fee_percent'> = {}) =>
  cents((amount * fee_percent) / 100);

type Payout = { user: number; amount: number; fee: number; bank_account: BankAccount; created_at: string };

/** Debits the amount at once, so that it cannot be spent twice. */
export function bookPayout(data: Data, payout: Payout): WithdrawalRow {
  const row = data.withdrawals.insert({ ...payout, status: 'pending', ends: 'paid' });
  book(data, {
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
export function movePayout(data: Data, payout: WithdrawalRow, status: WithdrawalRow['status'], now: string): void {
  payout.status = status;
  const debit = data.walletTransactions.where('payout', payout.id)[0];
  if (debit && (status === 'paid' || isGivenBack(payout))) debit.status = 'completed';
  if (!isGivenBack(payout)) return;
  book(data, {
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

export const inWords = (amount: number) => `₦${amount.toLocaleString('en')}`;

function statusBy({ created_at, ends }: WithdrawalRow, now: number): WithdrawalRow['status'] {
  const hours = (now - Date.parse(created_at)) / hourMs;
  if (hours < 1) return 'pending';
  if (hours < 4) return 'processing';
  return hours < 24 && ends === 'paid' ? 'approved' : ends;
}

const news: Partial<Record<WithdrawalRow['status'], string>> = {
  approved: 'is on its way to your bank',
  paid: 'has been paid to your bank account',
  rejected: 'was rejected, and the money is back in your wallet',
  failed: 'did not come through, and the money is back in your wallet',
};

/** Updates a wallet to the current time: ends its freeze, and moves its payouts on. */
export function settle(data: Data, wallet: WalletRow, now: string): void {
  const { user, unfreeze_scheduled_at } = wallet;
  if (wallet.status === 'frozen' && unfreeze_scheduled_at && Date.parse(unfreeze_scheduled_at) <= Date.parse(now)) {
    unfreeze({ data, now }, wallet);
  }
  for (const payout of data.withdrawals.where('user', user)) {
    if (payout.status === 'paid' || isGivenBack(payout)) continue;
    const status = statusBy(payout, Date.parse(now));
    if (status === payout.status) continue;
    movePayout(data, payout, status, now);
    if (!news[status]) continue;
    notifyUser({ data, now }, user, {
      type: `wallet.withdrawal.${status}`,
      title: `Withdrawal ${status}`,
      body: `Your withdrawal of ${inWords(payout.amount)} ${news[status]}.`,
      payload: { route: '/org/wallet/withdrawals' },
    });
  }
}

export function unfreeze(call: { data: Data; now: string }, wallet: WalletRow): void {
  call.data.wallets.update(wallet.id, {
    status: 'active',
    freeze_unlock_at: null,
    freeze_duration_months: null,
    unfreeze_scheduled_at: null,
  });
  notifyUser(call, wallet.user, {
    type: 'wallet.unfrozen',
    title: 'Wallet unfrozen',
    body: 'You can withdraw from your wallet again.',
    payload: { route: '/org/wallet' },
  });
}

/** Lists payouts that were debited or given back wrongly, and negative balances. */
export function findMistakes(data: Data): string[] {
  const mistakes: string[] = [];
  for (const payout of data.withdrawals.all()) {
    const entries = data.walletTransactions.where('payout', payout.id);
    const booked = (type: string) =>
      entries.flatMap((entry) => (entry.transaction_type === type ? [entry.amount] : [])).join(' and ') || 'nothing';
    const back = isGivenBack(payout) ? String(payout.amount) : 'nothing';
    if (booked('debit') !== String(payout.amount)) {
      mistakes.push(`Withdrawal ${payout.id} of ${payout.amount} has taken ${booked('debit')}.`);
    }
    if (booked('credit') !== back) {
      mistakes.push(`Withdrawal ${payout.id} is ${payout.status} and has given back ${booked('credit')}, not ${back}.`);
    }
  }
  for (const { user } of data.wallets.all()) {
    for (const asset of ['cash', 'credit', 'point'] as const) {
      const balance = balanceOf(data, user, asset);
      if (balance < 0) mistakes.push(`User ${user} has ${balance} in their wallet (${asset}).`);
    }
  }
  return mistakes;
}
