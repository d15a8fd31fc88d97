import { declined } from '@/core/alerts/report-failure';
import { lookAgain } from '@/core/look-again';
import { beforeSending, UnsentError } from '@/core/requests/api-error';
import { sendAlone } from '@/core/requests/once/send-alone';
import type { BankAccount, WithdrawalFeePreview, WithdrawalRequest } from '@/records/wallet';
import { walletApi } from '../api';

const WORDS = {
  busy: 'Your last withdrawal is still on its way. Wait for its answer.',
  madeBefore: 'Your last request was made after all, so nothing was sent now. The history shows it.',
  mayArrive:
    'Your last request got no answer and may still arrive. Wait a minute, then look at the history before you ask again.',
};

/** How the owner of the wallet shows, after the press on the button, that it is them. */
export interface OwnerCheck {
  /** By a fingerprint or a face, where the wallet wants one. */
  isRecognized: () => Promise<boolean>;
  /** Gives none when they would rather not. Left out where the wallet has no PIN. */
  askPin?: () => Promise<string | undefined>;
}

export interface PayoutRequest {
  /** With two decimals. */
  amount: string;
  /** Where the page says that it goes. */
  account: BankAccount;
  /** What the page says that it costs. */
  fee: number;
  owner: OwnerCheck;
  /** The page has done its work, also where an earlier try had made it. */
  onMade?: () => void;
}

/** Reads both as they are now, and puts them on the page. */
type ReadTerms = (amount: string) => Promise<[accounts: BankAccount[], terms: WithdrawalFeePreview]>;

/** Money goes where the page says, at the price that it names: another phone or the backend may have changed either. */
function changeOf({ account, fee }: PayoutRequest, [accounts, terms]: Awaited<ReturnType<ReadTerms>>) {
  const now = accounts.find(({ id }) => id === account.id);
  if (!now?.is_verified) return 'This bank account can no longer be paid to. Look at the page again.';
  const isSame = (['bank_code', 'account_number', 'account_name'] as const).every(
    (name) => now[name] === account[name],
  );
  if (!isSame) return 'The bank account was changed meanwhile. Look at where your money goes, then submit again.';
  return Number(terms.fee) === fee ? undefined : 'The fee has changed. Look at the summary, then submit again.';
}

/** Makes one payout, from the press on the button to the answer. */
export async function payOut(userId: number | null, request: PayoutRequest, readTerms: ReadTerms): Promise<void> {
  const { amount, account, owner, onMade } = request;
  const body: WithdrawalRequest = { amount, bank_account_id: account.id };
  return sendAlone({
    // Somebody else on this phone has payouts of their own.
    thing: `payout of user ${userId}`,
    mark: Number(amount),
    markOf: (payout) => Number(payout.amount),
    list: walletApi.withdrawals,
    async prepare() {
      if (!(await owner.isRecognized())) throw new UnsentError(undefined, 'Biometric confirmation is required');
      const pin = await owner.askPin?.();
      if (owner.askPin && !pin) throw declined();
      if (pin) body.transaction_pin = pin;
    },
    async check() {
      const latest = await readTerms(amount).catch((error) => {
        throw beforeSending(error);
      });
      const change = changeOf(request, latest);
      if (change) throw lookAgain(change);
    },
    send: () => walletApi.createWithdrawal(body),
    onMade,
    words: WORDS,
  });
}
