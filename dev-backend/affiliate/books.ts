import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { addTransaction } from '../wallet/books';
import { isPaid } from './records';
import type { CommissionRow } from './rows';

/** A commission is paid after this time, since the business may still get a refund. */
export const holdDays = 30;

/** Adds a new commission to its earner's wallet as a pending credit. */
export function addToWallet(data: Data, commission: CommissionRow): void {
  const entry = addTransaction(data, {
    user: data.referralProfiles.get(commission.profile)?.user ?? 0,
    transaction_type: 'credit',
    source: 'referral',
    status: 'pending',
    amount: commission.amount,
    description: `Commission for ${data.organizations.get(commission.organization)?.name}`,
    reference: commission.wallet_reference,
    created_at: commission.created_at,
    metadata: { plan: commission.plan_name ?? null, level: commission.level },
  });
  commission.wallet_transaction_id = entry.id;
}

export function payCommission(data: Data, commission: CommissionRow, now: string): void {
  Object.assign(commission, { status: 'paid', paid_at: now });
  data.walletTransactions.update(commission.wallet_transaction_id ?? 0, { status: 'completed', created_at: now });
}

export function payDueCommissions(data: Data, now: string): void {
  const latest = new Date(Date.parse(now) - holdDays * dayMs).toISOString();
  const due = data.commissions.filter(({ status, created_at }) => status === 'pending' && created_at <= latest);
  for (const commission of due) payCommission(data, commission, now);
}

/** Lists paid commissions that are not in the wallet of their affiliate. */
export function findMistakes(data: Data): string[] {
  return data.commissions.filter(isPaid).flatMap(({ id, profile, amount, wallet_transaction_id }) => {
    const entry = data.walletTransactions.get(wallet_transaction_id);
    const isInWallet = entry?.status === 'completed' && entry.amount === amount;
    return isInWallet && entry.user === data.referralProfiles.get(profile)?.user
      ? []
      : [`Commission ${id} is paid, but not in the wallet.`];
  });
}
