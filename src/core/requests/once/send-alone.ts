import { declined } from '@/core/alerts/report-failure';
import { lookAgain } from '@/core/look-again';
import { beforeSending, isTurnedAway, UnsentError } from '../api-error';
import { getSessionGeneration } from '../session';
import { runAlone } from '../single-flight';
import { toNoReply } from './book-once';
import { makeIdempotencyKey } from './idempotency-key';
import { openTry } from './open-try';

/** Longer than a request can be on its way, also of an app that was closed meanwhile. */
const ON_ITS_WAY_MS = 60_000;

type Sent = { mark: number; before: number[] };

type Alone<Made extends { id: number }> = {
  /** Of this there is one at a time, whatever is changed in it: "payout of user 3". */
  thing: string;
  /** By what it is found again among those that were made: its amount. */
  mark: number;
  markOf: (made: Made) => number;
  /** Those that were made, the ones from before too. */
  list: () => Promise<Made[]>;
  /** What comes between the press and the sending. Where it fails, nothing is sent. */
  prepare: () => Promise<void>;
  /** The last look at what the user decided on. Where it fails, nothing is sent. */
  check: () => Promise<void>;
  send: () => Promise<unknown>;
  /** It was made: now, or by an earlier try that got no answer. */
  onMade?: () => void;
  words: {
    /** Another one is on its way. */
    busy: string;
    /** The last one was made after all. */
    madeBefore: string;
    /** The last one may still arrive. */
    mayArrive: string;
  };
};

/**
 * For what the backend would do twice, and must not: it is sent once, and never again by itself. Until it is known what
 * came of it there is no other one, whatever is pressed and whichever page it is pressed on.
 */
export const sendAlone = <Made extends { id: number }>(alone: Alone<Made>): Promise<void> =>
  runAlone(alone.thing, () => checkAndSend(alone), alone.words.busy);

async function checkAndSend<Made extends { id: number }>(alone: Alone<Made>): Promise<void> {
  const { thing, mark, markOf, list, prepare, check, send, onMade, words } = alone;
  const session = getSessionGeneration();
  const hasLeft = () => session !== getSessionGeneration();
  const isAmong = (made: Made[], sent: Sent) =>
    made.some((one) => markOf(one) === sent.mark && !sent.before.includes(one.id));
  const open = openTry({ what: thing, thing });
  const earlier = await open.find();
  const last = earlier?.body as Sent | undefined;

  const look = async () => {
    const made = await list().catch((error) => {
      throw beforeSending(error);
    });
    // Whoever has signed in since has others, and another purse.
    if (hasLeft()) throw declined();
    if (!last || !isAmong(made, last)) return made;
    await open.drop();
    if (last.mark === mark) onMade?.();
    throw lookAgain(words.madeBefore);
  };

  if (earlier) {
    await look();
    // In either direction: the clock may have been set back.
    if (Math.abs(Date.now() - earlier.sentAt) < ON_ITS_WAY_MS) throw new UnsentError(undefined, words.mayArrive);
  }
  await prepare();

  const [made] = await Promise.all([look(), check()]);
  const sent: Sent = { mark, before: made.map(({ id }) => id) };
  await open.drop();
  await open.hold(makeIdempotencyKey(), { body: sent });
  try {
    await send();
  } catch (error) {
    const isUndone = isTurnedAway(error) || error instanceof UnsentError;
    const isMade = !isUndone && isAmong(await list().catch(() => []), sent) && !hasLeft();
    if (!isUndone && !isMade) {
      // It may have waited long for its answer: the time in which it can still arrive begins now.
      await open.hold(makeIdempotencyKey());
      throw toNoReply(error);
    }
    await open.drop();
    if (isUndone) throw error;
    onMade?.();
    return;
  }
  await open.drop();
  onMade?.();
}
