import type { Ask } from '@/core/alerts/ask-here';
import { declined, isDeclined } from '@/core/alerts/report-failure';
import type { Words } from '@/core/formats/text';
import { lookAgain } from '@/core/look-again';
import { beforeSending, isUndone, toNoReply } from '../api-error';
import { holdCaller, readFor } from '../caller';
import { makeIdempotencyKey } from './idempotency-key';
import { openTry, type Source, type Tried } from './open-try';
import { isAnotherOne, isMeantToo, isThere, tellThere } from './questions';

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
    ask: Ask;
  };

/** What the user decided on, as they saw it: others may have changed it since. */
export type Sight<Now, Result = unknown> = {
  /** Reads it as it is now, and puts it on the page. `since` an unanswered try there may be one that the user means. */
  read: (since?: number) => Promise<Now>;
  /** What has changed of that on which the decision rests, to be read before they decide anew. It may ask them instead. */
  changeOf: (now: Now, shown?: { id: string }[]) => string | false | undefined | Promise<string | undefined>;
  /** Those that are there and like it, as payments of the same sum, with the words for them. */
  alike: (now: Now) => { id: string; words: Words | (() => Promise<Words>) }[];
  /** Which one an answer tells of. Left out where it doesn't say: then it is looked for. */
  idOf?: (result: Result) => string;
};

/** What was asked of a form, and meant the first one: told of a change since, its user presses again, and isn't asked again. */
const answered = new WeakMap<object, string>();

/**
 * Has the backend book something once, however often it is sent until an answer comes, even after a restart or a new
 * sign-in. What rests on figures that others change too is booked only while they are as the user saw them.
 *
 * Whoever enters the same anew may mean another delivery, payment or sale like it: only they know. They see what has come
 * since, and where theirs is there, this gives nothing.
 */
export async function bookOnce<Result, Body = undefined, Now = unknown>(
  booking: Booking<Result, Body>,
  sight?: Sight<Now, Result>,
): Promise<Result | undefined> {
  const { body, send, onDone, newKey = makeIdempotencyKey, ask } = booking;
  const entered = 'entered' in booking ? booking.entered : booking;
  const checkCaller = await holdCaller();
  const open = openTry(booking);
  let earlier = await open.find();
  if (earlier?.isChanged) throw lookAgain(CHANGED_SINCE);
  const { since = earlier?.sentAt, ids = [] } = (earlier?.before ?? {}) as { since?: number; ids?: string[] };
  const read = (from?: number) => readFor(checkCaller, async () => sight?.read(from));
  const now = await read(earlier?.isAnew ? since : undefined).catch((error) => {
    throw beforeSending(error, Boolean(earlier));
  });
  const alike = (then = now) => sight?.alike(then as Now) ?? [];
  const there = alike();
  const came = earlier ? there.filter(({ id }) => !ids.includes(id)) : [];
  const shown = await Promise.all(came.map(({ words }) => (typeof words === 'function' ? words() : words)));
  const question = [earlier?.key, ...came.map(({ id }) => id)].join();
  const isAsked = answered.get(entered) === question;
  if (earlier && came.length && !isAsked && (await isThere(ask, earlier.sentAt, shown))) {
    await onDone?.();
    // Of several, nobody knows which one it is.
    if (!earlier.others.length) await open.dropOnceRead(earlier.key);
    return void tellThere(shown);
  }
  // Whoever sent the first may enter it anew: then it is shown beside this one.
  const known = earlier ? ids : there.map(({ id }) => id);
  if (earlier && !isAsked && (came.length || earlier.isAnew)) {
    const isAnother = await isAnotherOne(ask, earlier.sentAt);
    // Of several that nobody can see, one may be missing and another one be there.
    if (!isAnother && !now && earlier.others.length) throw lookAgain(MAY_BE_THERE);
    if (isAnother) earlier = void (await open.tellApart(earlier.key));
    else answered.set(entered, question);
  }
  const change = await sight?.changeOf(now as Now, came);
  if (change) throw lookAgain(change);
  const other = earlier ? undefined : await open.findOther();
  if (other && !(await isMeantToo(ask, other.sentAt))) throw declined();

  /** What the answer tells of was there, and isn't the one that they miss. */
  async function isOther(result: Result) {
    if (!earlier || !came.length) return false;
    const made = sight?.idOf ? [sight.idOf(result)] : alike(await read()).map(({ id }) => id);
    return made.every((id) => there.some((one) => one.id === id));
  }

  await checkCaller();
  const before = { since: (earlier && since) ?? Date.now(), ids: known };
  const last = await open.hold(earlier?.key ?? newKey(), { body, before });
  for (const held of [last, ...(earlier?.others ?? [])]) {
    const answer = await send(held.key, held.body as Body)
      .then(async (result) => ({ result, isFound: !(await isOther(result)) }))
      .catch(async (error) => {
        const isOver = isUndone(error, earlier !== undefined);
        if (isOver) await open.drop(held.key);
        throw earlier && !isOver && !isDeclined(error) ? toNoReply(error) : error;
      });
    if (answer.isFound) await onDone?.();
    await open.dropOnceRead(held.key);
    if (answer.isFound) return answer.result;
  }
  await onDone?.();
  return void tellThere(shown);
}
