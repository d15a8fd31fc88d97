import type { Ask } from '@/core/alerts/ask-here';
import { declined, isDeclined } from '@/core/alerts/report-failure';
import type { Words } from '@/core/formats/text';
import { lookAgain } from '@/core/look-again';
import { beforeSending, isUndone, toNoReply } from '../api-error';
import { holdCaller, readFor } from '../caller';
import { run, runningOf } from '../single-flight';
import { makeIdempotencyKey } from './idempotency-key';
import { openTry, type Source, type Tried } from './open-try';
import { isMeantToo, tellThere, whichOne } from './questions';

const CHANGED_SINCE = 'This may have been done already, before it was changed. Check that before you do it again.';
export const STILL_SENDING = 'This was sent before, and is still on its way. Wait until it is answered.';
const MAY_BE_THERE = 'This was not sent: one like it may be there already. If yours is missing, it is another one.';

type Booking<Result, Body> = Tried &
  (Source | { thing: string }) & {
    /** For a body of which not all counts: tried again, it goes out as it did first. */
    body?: Body;
    /** A repeat may be answered as the first try was, whatever others have changed since. */
    send: (key: string, body: Body, isRepeat: boolean) => Promise<Result>;
    /** Comes before it is forgotten: should the app end first, it is still known when it is tried again. */
    onDone?: () => Promise<void>;
    newKey?: () => string;
    ask: Ask;
  };

/** What the user decided on, as they saw it: others may have changed it since. */
export type Sight<Now> = {
  /** Reads it as it is now, and puts it on the page. It gets what is known of the same, where that got no answer. */
  read: (earlier?: { isAnew?: boolean; moments: number[]; before?: unknown }) => Promise<Now>;
  /** By what to tell later ones, where that is known without a look. Else those that are there and like it are noted. */
  mark?: () => unknown;
  /** The backend may not know the key here, and would book it twice. */
  isUnsureOfKey?: boolean;
  /** What has changed of that on which the decision rests, to be read before they decide anew. It may ask them instead. */
  changeOf: (now: Now, shown?: { id: string }[]) => string | false | undefined | Promise<string | undefined>;
  /** Those that are there and like it, as payments of the same sum, with the words for them. */
  alike: (now: Now) => { id: string; words: Words | (() => Promise<Words>) }[];
};

/**
 * Has the backend book something once, however often it is sent until an answer comes, even after a restart or a new
 * sign-in. What rests on figures that others change too is booked only while they are as the user saw them.
 *
 * Whoever enters the same anew may mean another delivery, payment or sale like it: only they know. They see what has come
 * since, and where theirs is there, this gives nothing.
 */
export async function bookOnce<Result, Body = undefined, Now = unknown>(
  booking: Booking<Result, Body>,
  sight?: Sight<Now>,
): Promise<Result | undefined> {
  const { body, send, onDone, newKey = makeIdempotencyKey, ask } = booking;
  const checkCaller = await holdCaller();
  const open = openTry(booking);
  let earlier = await open.find();
  if (earlier?.isChanged) throw lookAgain(CHANGED_SINCE);
  const other = await open.findOther();
  const now = await readFor(checkCaller, async () => sight?.read(earlier)).catch((error) => {
    throw beforeSending(error, Boolean(earlier));
  });
  const there = sight?.alike(now as Now) ?? [];
  const before = sight?.mark?.() ?? there.map(({ id }) => id);
  const came = earlier ? there.filter(({ id }) => ![earlier?.before].flat().includes(id)) : [];
  if (earlier && (came.length || earlier.isAnew)) {
    const shown = await Promise.all(came.map(({ words }) => (typeof words === 'function' ? words() : words)));
    const meant = await whichOne(ask, earlier.sentAt, shown, !sight?.isUnsureOfKey);
    // One of several may be missing, and another one be there.
    if (meant === 'the same' && earlier.isAnew && earlier.keys.length > 1) throw lookAgain(MAY_BE_THERE);
    if (meant === 'there') {
      await onDone?.();
      if (earlier.keys.length === 1) await open.dropOnceRead(earlier.key);
      return void tellThere(shown);
    }
    if (meant === 'another') earlier = void (await open.tellApart(earlier.keys));
    // None of those is theirs, which they say but once.
    else if (sight?.isUnsureOfKey) await open.hold(Object.assign(earlier, { before }));
  }
  // What the first try has changed itself is no reason to look again.
  const change = !(earlier && came.length && !sight?.isUnsureOfKey) && (await sight?.changeOf(now as Now, came));
  if (change) throw lookAgain(change);
  if (other && other.sentAt >= (earlier?.sentAt ?? 0) && !(await isMeantToo(ask, other))) throw declined();

  await checkCaller();
  if (earlier && runningOf(earlier.key)) throw lookAgain(STILL_SENDING);
  const { key, body: first } = await open.hold(earlier ?? { key: newKey(), body, before });
  const result = await run(key, send(key, first as Body, earlier !== undefined)).catch(async (error) => {
    const isOver = isUndone(error, earlier !== undefined);
    if (isOver) await open.drop(key);
    throw earlier && !isOver && !isDeclined(error) ? toNoReply(error) : error;
  });
  await onDone?.();
  await open.dropOnceRead(key);
  return result;
}
