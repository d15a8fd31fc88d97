import type { Ask } from '@/core/alerts/ask-here';
import { declined, isDeclined } from '@/core/alerts/report-failure';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import type { Words } from '@/core/formats/text';
import { lookAgain } from '@/core/look-again';
import { ApiError, beforeSending, isNoReply, isTurnedAway, UnsentError } from '../api-error';
import { holdCaller, readFor } from '../caller';
import { makeIdempotencyKey } from './idempotency-key';
import { openTry, type Source, type Tried } from './open-try';
import { isAnotherOne, isMeantToo, isTheirs, tellThere } from './questions';

/** The backend looked at the call and did nothing. Any other failure leaves open what came of an earlier try. */
export const isRefusal = (error: unknown) => [400, 422].includes(getQueryErrorStatus(error) ?? 0);

/** Whether it is certain that nothing came of a call, whatever its tries. */
export const isUndone = (error: unknown, isRepeat: boolean) =>
  isRefusal(error) || (!isRepeat && (isTurnedAway(error) || error instanceof UnsentError));

/** Whatever went wrong now, an earlier try may have done it. */
export const toNoReply = (error: unknown) =>
  isNoReply(error) && !(error instanceof UnsentError) ? error : new ApiError('No answer', { cause: error });

const CHANGED_SINCE = 'This may have been done already, before it was changed. Check that before you do it again.';
const MAY_BE_THERE = 'This was not sent: one like it may be there already. If yours is missing, it is another one.';

type Booking<Result, Body> = Omit<Tried, keyof Source | 'thing'> &
  (Source | { thing: string; form?: string }) & {
    /** For a body of which not all counts: tried again, it goes out as it did first. */
    body?: Body;
    send: (key: string, body: Body) => Promise<Result>;
    /** Comes before it is forgotten: should the app end first, it is still known when it is tried again. */
    onDone?: () => Promise<void>;
    newKey?: () => string;
    /** What to say of those like it that have come since, for whoever enters it anew, and whether none is by its senders. */
    sayCame?: (since: number, senders: unknown[]) => Promise<{ words: string; isOfOthers: boolean } | undefined>;
    ask: Ask;
  };

/** What the user decided on, as they saw it: others may have changed it since. */
export type Sight<Now> = {
  /** Reads it as it is now, and puts it on the page. */
  read: () => Promise<Now>;
  /** What has changed of that on which the decision rests, to be read before they decide anew. It may ask them instead. */
  changeOf: (now: Now, shown?: { id: string }[]) => string | false | undefined | Promise<string | undefined>;
  /** Sent again from the form that still stands open, it goes out unseen: its key tells. */
  isKeyed?: boolean;
  /** Those that are there and equal to it, as payments of the same sum, with the words for them. */
  alike: (now: Now) => { id: string; words: Words | (() => Promise<Words>) }[];
};

/**
 * Has the backend book something once, however often it is sent until an answer comes, even after a restart or a new
 * sign-in. Whoever enters the same anew may mean another delivery, payment or sale like it: only they know.
 */
export const bookOnce = <Result, Body = undefined>(booking: Booking<Result, Body>): Promise<Result> =>
  book(booking, undefined) as Promise<Result>;

/**
 * The same for what rests on figures that others change too: it is booked only while they are as the user saw them. An
 * equal one that has come since the first try is shown: where the user says that it is theirs, they read how it stands,
 * and this gives nothing.
 */
export const bookAsSeen = <Now, Result, Body = undefined>(
  sight: Sight<Now>,
  booking: Booking<Result, Body>,
): Promise<Result | undefined> => book(booking, sight);

async function book<Result, Body, Now>(booking: Booking<Result, Body>, given?: Sight<Now>) {
  const { body, send, onDone, sayCame, newKey = makeIdempotencyKey, ask } = booking;
  const checkCaller = await holdCaller();
  const open = openTry(booking);
  let earlier = await open.find();
  if (earlier?.isChanged) throw lookAgain(CHANGED_SINCE);
  const sight = given?.isKeyed && earlier && !earlier.isAnew ? undefined : given;
  const now = await readFor(checkCaller, async () => sight?.read()).catch((error) => {
    throw beforeSending(error, Boolean(earlier));
  });
  const alike = sight?.alike(now as Now);
  const came = alike?.filter(({ id }) => earlier && ![earlier.before].flat().includes(id)) ?? [];
  if (earlier && came.length) {
    const shown = await Promise.all(came.map(({ words }) => (typeof words === 'function' ? words() : words)));
    if (await isTheirs(ask, earlier.sentAt, shown)) {
      await onDone?.();
      await open.dropOnceRead(earlier.key);
      return void tellThere(shown);
    }
  }
  let before = alike?.map(({ id }) => id) ?? earlier?.before ?? Date.now();
  async function isOther({ sentAt, before: since = sentAt, by = [], isOneOfMany }: NonNullable<typeof earlier>) {
    const like = await sayCame?.(Number(since), by);
    const isIt = await isAnotherOne(ask, sentAt, true, like?.words);
    if (!isIt && (isOneOfMany || like?.isOfOthers)) throw lookAgain(MAY_BE_THERE);
    return isIt;
  }
  // The first may be among those that came: under its key, another one would not be booked.
  if (earlier && (came.length || (earlier.isAnew && (await isOther(earlier))))) {
    await open.tellApart(earlier.key);
    // Whoever sent it may enter it anew: then it is shown beside this one.
    before = alike ? (earlier.before ?? before) : Date.now();
    earlier = undefined;
  }
  const change = await sight?.changeOf(now as Now, came);
  if (change) throw lookAgain(change);
  const other = earlier ? undefined : await open.findOther();
  if (other && !(await isMeantToo(ask, other.sentAt))) throw declined();

  await checkCaller();
  const { key, body: first } = await open.hold(earlier?.key ?? newKey(), { body, before });
  const result = await send(key, first as Body).catch(async (error) => {
    const isOver = isUndone(error, earlier !== undefined);
    if (isOver) await open.drop(key);
    throw earlier && !isOver && !isDeclined(error) ? toNoReply(error) : error;
  });
  await onDone?.();
  await open.dropOnceRead(key);
  return result;
}
