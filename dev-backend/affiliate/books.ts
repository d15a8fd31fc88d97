import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { cents, sum } from '../core/money';
import { book, isGivenBack } from '../wallet/books';
import { earningsOf, isPaid } from './records';
import type { CommissionRow } from './rows';

/** A commission is paid after this time, since the business may still get a refund. */
export const holdDays = 30;

/** Adds a new commission to its earner's wallet as a pending credit. */
export function announce(data: Data, commission: CommissionRow): void {
  const entry = book(data, {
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

export function pay(data: Data, commission: CommissionRow, now: string): void {
  Object.assign(commission, { status: 'paid', paid_at: now });
  data.walletTransactions.update(commission.wallet_transaction_id ?? 0, { status: 'completed', created_at: now });
}

export function payDue(data: Data, now: string): void {
  const latest = new Date(Date.parse(now) - holdDays * dayMs).toISOString();
  const due = data.commissions.filter(({ status, created_at }) => status === 'pending' && created_at <= latest);
  for (const commission of due) pay(data, commission, now);
}

/** Lists affiliates whose earnings differ from their wallet. */
export function findMistakes(data: Data): string[] {
  const mistakes: string[] = [];
  for (const commission of data.commissions.filter(isPaid)) {
    const entry = data.walletTransactions.get(commission.wallet_transaction_id);
    const owner = data.referralProfiles.get(commission.profile)?.user;
    const isIt = entry?.user === owner && entry?.reference === commission.wallet_reference;
    if (!isIt || entry?.status !== 'completed' || entry.amount !== commission.amount) {
      mistakes.push(`Commission ${commission.id} is paid, and the wallet has no entry of it.`);
    }
  }
  for (const profile of data.referralProfiles.all()) {
    const { total, withdrawable } = earningsOf(data, profile);
    const entries = data.walletTransactions.where('user', profile.user);
    const credits = entries.filter(({ source, status }) => source === 'referral' && status === 'completed');
    const credited = sum(credits, ({ amount }) => amount);
    if (credited !== total) mistakes.push(`User ${profile.user} has earned ${total}, and got ${credited}.`);

    const payouts = data.withdrawals.where('user', profile.user).filter((payout) => !isGivenBack(payout));
    const paidOut = sum(payouts, ({ amount }) => amount);
    const withdrawn = cents(total - withdrawable);
    // Some payouts may have come from other credits.
    const hasOther = entries.some(({ source }) => !['referral', 'withdrawal', 'reversal'].includes(source));
    if (hasOther ? withdrawn > paidOut : withdrawn !== paidOut) {
      mistakes.push(`User ${profile.user} reads of ${withdrawn} withdrawn, and was paid ${paidOut}.`);
    }
  }
  return mistakes;
}
