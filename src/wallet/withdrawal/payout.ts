import { declined } from '@/core/alerts/report-failure';
import { isTurnedAway, readToSend, toNoReply, UnsentError } from '@/core/requests/api-error';
import { runAlone } from '@/core/requests/single-flight';
import { holdUser } from '@/old/caller';
import { makeIdempotencyKey } from '@/old/idempotency-key';
import { lookAgain, requireAsSeen } from '@/old/look-again';
import { openTry } from '@/old/open-try';
import type { BankAccount, UserWallet, Withdrawal, WithdrawalFeePreview } from '@/records/wallet';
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
  /** Tells what it was, should no answer come. */
  about: string;
  /** Where the page says that it goes. */
  account: BankAccount;
  /** What the page says that it costs. */
  fee: number;
  /** As the page shows it. */
  wallet: Pick<UserWallet, 'biometric_enabled' | 'available_balance'>;
  owner: OwnerCheck;
  /** The page has done its work, also where an earlier try had made it. */
  onMade?: () => void;
}

/** Reads them as they are now, and puts them on the page. */
type ReadTerms = (
  amount: string,
) => Promise<[wallet: UserWallet, accounts: BankAccount[], terms: WithdrawalFeePreview]>;

/**
 * Money goes where the page says, at the price that it names, and as its owner has secured it: another phone or the backend
 * may have changed any of these.
 */
function changeOf(request: PayoutRequest, [wallet, accounts, terms]: Awaited<ReturnType<ReadTerms>>) {
  const { account, fee } = request;
  if (wallet.biometric_enabled && !request.wallet.biometric_enabled) {
    return 'Biometric confirmation was turned on meanwhile. Have your fingerprint or face ready, then submit again.';
  }
  // Perhaps this very payout, from another phone.
  if (Number(wallet.available_balance) < Number(request.wallet.available_balance)) {
    return 'Money has left your wallet meanwhile. Look at the history and at what is left, then submit again.';
  }
  const now = accounts.find(({ id }) => id === account.id);
  if (!now?.is_verified) return 'This bank account can no longer be paid to. Look at the page again.';
  const isSame = (['bank_code', 'account_number', 'account_name'] as const).every(
    (name) => now[name] === account[name],
  );
  if (!isSame) return 'The bank account was changed meanwhile. Look at where your money goes, then submit again.';
  return Number(terms.fee) === fee ? undefined : 'The fee has changed. Look at the summary, then submit again.';
}

/** Longer than a request can be on its way, also of an app that was closed meanwhile. */
const ON_ITS_WAY_MS = 60_000;

/**
 * By what a payout that got no answer is found again: its amount, the account, and those that there were before it. Its
 * fee is the backend's: one that was booked at another would be paid twice.
 */
type Sent = { mark: number; accountId: number; before: number[] };

/** The history may not say where one went. */
const isAmong = (made: Withdrawal[], { mark, accountId, before }: Sent) =>
  made.some(
    ({ id, amount, bank_account }) =>
      Number(amount) === mark && (bank_account?.id ?? accountId) === accountId && !before.includes(id),
  );

/**
 * Makes one payout, from the press on the button to the answer. The backend would make it twice, and must not: it is sent
 * once, and never again by itself. Until it is known what came of it there is no other one, whatever is pressed.
 */
export function payOut(userId: number | null, request: PayoutRequest, readTerms: ReadTerms): Promise<void> {
  // Somebody else on this phone has payouts of their own.
  const thing = `payout of user ${userId}`;
  return runAlone(thing, () => checkAndSend(thing, request, readTerms), WORDS.busy);
}

async function checkAndSend(thing: string, request: PayoutRequest, readTerms: ReadTerms): Promise<void> {
  const { amount, about, account, owner, onMade } = request;
  // Whoever has signed in since has others, and another purse. Whoever has left reads of theirs when they are back.
  const requireHere = holdUser();
  const open = openTry({ what: thing, thing, about });
  const earlier = await open.find();
  const last = earlier?.body as Sent | undefined;

  async function look() {
    const made = await readToSend(walletApi.withdrawals());
    requireHere();
    if (!last || !isAmong(made, last)) return made;
    await open.drop();
    if (last.mark === Number(amount)) onMade?.();
    throw lookAgain(WORDS.madeBefore, true);
  }

  async function checkTerms() {
    requireAsSeen(changeOf(request, await readToSend(readTerms(amount))));
  }

  if (earlier) {
    await look();
    // In either direction: the clock may have been set back.
    if (Math.abs(Date.now() - earlier.sentAt) < ON_ITS_WAY_MS) throw new UnsentError(undefined, WORDS.mayArrive);
  }
  if (!(await owner.isRecognized())) throw new UnsentError(undefined, 'Biometric confirmation is required');
  const transaction_pin = await owner.askPin?.();
  if (owner.askPin && !transaction_pin) throw declined();

  const [made] = await Promise.all([look(), checkTerms()]);
  const sent: Sent = { mark: Number(amount), accountId: account.id, before: made.map(({ id }) => id) };
  await open.drop();
  await open.hold({ key: makeIdempotencyKey(), body: sent });
  try {
    await walletApi.createWithdrawal({
      amount,
      bank_account_id: account.id,
      ...(transaction_pin && { transaction_pin }),
    });
  } catch (error) {
    requireHere();
    const isUndone = isTurnedAway(error) || error instanceof UnsentError;
    const isMade = !isUndone && isAmong(await walletApi.withdrawals().catch(() => []), sent);
    requireHere();
    if (!isUndone && !isMade) {
      // It may have waited long for its answer: the time in which it can still arrive begins now.
      await open.hold({ key: makeIdempotencyKey() });
      throw toNoReply(error);
    }
    if (isUndone) {
      await open.drop();
      throw error;
    }
  }
  requireHere();
  await open.drop();
  onMade?.();
}
