import type { Words } from '@/core/formats/text';
import type { Ask } from '@/old/ask-here';
import { holdCaller, holdUser, readFor } from '@/old/caller';
import { isUndone, toNoReply } from '@/old/errors';
import { makeIdempotencyKey } from '@/old/idempotency-key';
import { lookAgain, requireAsSeen } from '@/old/look-again';
import { type OpenTry, openTry, type Source, type Tried } from '@/old/open-try';
import { MOST_SHOWN, requireMeant, tellThere, whichOne } from '@/old/questions';
import { isDeclined } from '@/old/report-failure';
import { run, runningOf } from '@/old/single-flight';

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
  /** What has changed of what the decision rests on, to be read first. `mark` is that of another one without an answer; `isAgain` says that this one goes out again. */
  changeOf: (
    now: Now,
    shown?: { id: string }[],
    mark?: unknown,
    isAgain?: boolean,
  ) => string | false | undefined | Promise<string | false | undefined>;
  /**
   * Those that are there and like it, as payments of the same sum, with the words for them. One that holds a part of it is told
   * beside others, and can't be meant alone.
   */
  alike: (now: Now) => { id: string; isPart?: boolean; words: () => Words | Promise<Words> }[];
};

const wordsOf = (all: ReturnType<Sight<unknown>['alike']>) => Promise.all(all.map(({ words }) => words()));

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
  const checkUser = holdUser();
  const checkCaller = await holdCaller();
  const open = openTry(booking);
  const tried = await open.find();
  if (tried?.isChanged) throw lookAgain(CHANGED_SINCE);
  const other = await open.findOther();
  let earlier = tried;
  const look = () => readFor(checkCaller, async () => sight?.read(earlier) as Now, Boolean(earlier));
  const now = await look();
  const there = sight?.alike(now) ?? [];
  const before = sight?.mark?.() ?? there.map(({ id }) => id);
  const cameSince = (last?: Partial<OpenTry>) => there.filter(({ id }) => last && ![last.before].flat().includes(id));
  const alike = cameSince(tried);
  const came = alike.every(({ isPart }) => isPart) ? [] : alike;
  const isUnclear = came.length > 0 || tried?.isAnew;
  if (earlier && isUnclear) {
    const words = await wordsOf(came);
    const meant = await whichOne(ask, earlier, words, !sight?.isUnsureOfKey);
    // One of several may be missing, and another one be there.
    if (meant === 'the same' && earlier.isAnew && earlier.keys.length > 1) throw lookAgain(MAY_BE_THERE);
    if (meant === 'there') {
      await onDone?.();
      if (earlier.keys.length === 1) await open.dropOnceRead(earlier.key);
      return void tellThere(words);
    }
    if (meant === 'another') earlier = void (await open.tellApart(earlier.keys));
    // None of those is theirs, which they say but once.
    else if (sight?.isUnsureOfKey) await open.hold(Object.assign(earlier, { before }));
  }
  const last = other && other.sentAt >= (earlier?.sentAt ?? 0) ? other : undefined;
  const beside = cameSince(last)
    .filter((one) => !came.includes(one))
    .slice(0, MOST_SHOWN);
  const shown = [...came, ...beside];
  requireAsSeen(await sight?.changeOf(now, shown, last?.before, Boolean(earlier)));
  if (last) await requireMeant(ask, last, await wordsOf(beside));
  // A question may have stood for long.
  if (isUnclear || last) requireAsSeen(await sight?.changeOf(await look(), shown));

  await checkCaller();
  if (earlier && runningOf(earlier.key)) throw lookAgain(STILL_SENDING);
  const { key, body: first } = await open.hold(earlier ?? { key: newKey(), body, before });
  const result = await run(key, send(key, first as Body, earlier !== undefined)).catch(async (error) => {
    checkUser();
    const isOver = isUndone(error, earlier !== undefined);
    if (isOver) await open.drop(key);
    const failure = earlier && !isOver && !isDeclined(error) ? toNoReply(error) : error;
    throw Object.assign(failure as Error, { countsOnce: !sight?.isUnsureOfKey });
  });
  await onDone?.();
  await open.dropOnceRead(key);
  checkUser();
  return result;
}
