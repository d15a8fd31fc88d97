import { declined } from '@/core/alerts/report-failure';
import { beforeSending, isTurnedAway, UnsentError } from '@/core/requests/api-error';
import { toNoReply } from '@/core/requests/book-once';
import { openBooking } from '@/core/requests/open-booking';
import { makeRequestKey } from '@/core/requests/request-key';
import { getSessionGeneration } from '@/core/requests/session';
import { runSingleFlight } from '@/core/requests/single-flight';
import type { Withdrawal, WithdrawalRequest } from '@/records/wallet';
import { walletApi } from '../api';

// The backend knows no key for a payout, and would make it twice if it came twice. So it is sent once, and what came of
// it when no answer came is looked up in the history before there is another one.

/** Longer than a request can be on its way, also of an app that was closed meanwhile. */
const ON_ITS_WAY_MS = 60_000;

const STILL_ASKED = 'Your last withdrawal is still on its way. Wait for its answer.';
const MADE_BEFORE = 'Your last request was made after all, so nothing was sent now. The history shows it.';
const MAY_ARRIVE =
  'Your last request got no answer and may still arrive. Wait a minute, then look at the history before you ask again.';

export type Payout = Omit<WithdrawalRequest, 'transaction_pin'>;

/** How the owner of the wallet shows, after the press on the button, that it is them. */
export interface OwnerCheck {
  /** By a fingerprint or a face, where the wallet wants one. */
  isRecognized: () => Promise<boolean>;
  /** Gives none when they would rather not. Left out where the wallet has no PIN. */
  askPin?: () => Promise<string | undefined>;
}

/** How much was asked for, and what the history held before: another phone may have added to it since. */
type Sent = { amount: string; before: number[] };

const isAmong = (history: Withdrawal[], { amount, before }: Sent) =>
  history.some((payout) => Number(payout.amount) === Number(amount) && !before.includes(payout.id));

/**
 * Makes one payout, from the press on the button to the answer: until then there is no other one, whatever is pressed
 * and whichever page it is pressed on. Nothing is ever sent again by itself.
 */
export async function payOut(userId: number | null, payout: Payout, owner: OwnerCheck): Promise<void> {
  let isFirst = false;
  // Somebody else on this phone has payouts of their own.
  const thing = `payout of user ${userId}`;
  const payment = runSingleFlight(thing, () => {
    isFirst = true;
    return payOutAlone(thing, payout, owner);
  });
  if (!isFirst) throw new UnsentError(undefined, STILL_ASKED);
  return payment;
}

async function payOutAlone(thing: string, payout: Payout, { isRecognized, askPin }: OwnerCheck): Promise<void> {
  const session = getSessionGeneration();
  const hasLeft = () => session !== getSessionGeneration();
  // One place for all of them: an unanswered one stands in the way of every other, whatever its amount and its age.
  const unanswered = openBooking({ what: 'payout', thing });
  const earlier = await unanswered.find();
  const look = async () => {
    const history = await walletApi.withdrawals().catch((error) => {
      throw beforeSending(error);
    });
    // Whoever has signed in since has another history, and another wallet to pay from.
    if (hasLeft()) throw declined();
    if (!earlier || !isAmong(history, earlier.body as Sent)) return history;
    await unanswered.drop();
    throw new Error(MADE_BEFORE);
  };

  if (earlier) {
    await look();
    // In either direction: the clock may have been set back.
    if (Math.abs(Date.now() - earlier.sentAt) < ON_ITS_WAY_MS) throw new UnsentError(undefined, MAY_ARRIVE);
  }
  if (!(await isRecognized())) throw new UnsentError(undefined, 'Biometric confirmation is required');
  const pin = await askPin?.();
  if (askPin && !pin) throw declined();

  const sent: Sent = { amount: payout.amount, before: (await look()).map(({ id }) => id) };
  await unanswered.drop();
  await unanswered.hold(makeRequestKey(), sent);
  try {
    await walletApi.createWithdrawal(pin ? { ...payout, transaction_pin: pin } : payout);
  } catch (error) {
    const isUndone = isTurnedAway(error) || error instanceof UnsentError;
    const isMade = !isUndone && isAmong(await walletApi.withdrawals().catch(() => []), sent) && !hasLeft();
    if (!isUndone && !isMade) {
      // It may have waited long for its answer: the time in which it can still arrive begins now.
      await unanswered.hold(makeRequestKey(), sent);
      throw toNoReply(error);
    }
    await unanswered.drop();
    if (isUndone) throw error;
    return;
  }
  await unanswered.drop();
}
