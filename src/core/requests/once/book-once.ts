import { isAnotherOne, isMeantToo } from '@/core/alerts/is-another-one';
import { declined } from '@/core/alerts/report-failure';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { ApiError, isNoReply, isTurnedAway, UnsentError } from './api-error';
import { type Booked, openBooking } from './open-booking';
import { makeRequestKey } from './request-key';

/** The backend looked at the call and did nothing. Any other failure leaves open what came of an earlier try. */
export const isRefusal = (error: unknown) => [400, 422].includes(getQueryErrorStatus(error) ?? 0);

/** Whether it is certain that nothing came of a call, whatever its tries. */
export const isUndone = (error: unknown, isRepeat: boolean) =>
  isRefusal(error) || (!isRepeat && (isTurnedAway(error) || error instanceof UnsentError));

/** Whatever went wrong now, an earlier try may have done it. */
export const toNoReply = (error: unknown) =>
  isNoReply(error) && !(error instanceof UnsentError) ? error : new ApiError('No answer', { cause: error });

const CHANGED_SINCE = 'This may have been done already, before it was changed. Check that before you do it again.';

type Booking<Result, Body> = Booked & {
  /** For a body of which not all counts: tried again, it goes out as it did first. */
  body?: Body;
  send: (key: string, body: Body) => Promise<Result>;
  /** Comes before it is forgotten: should the app end first, it is still known when it is tried again. */
  onDone?: () => Promise<void>;
  newKey?: () => string;
};

/**
 * Has the backend book something once, however often it is sent until an answer comes, even after a restart or a new
 * sign-in. Whoever enters the same anew may mean another delivery, payment or sale like it: only they know.
 */
export async function bookOnce<Result, Body = undefined>(booking: Booking<Result, Body>): Promise<Result> {
  const { body, send, onDone, newKey = makeRequestKey } = booking;
  const open = openBooking(booking);
  let held = await open.hold(newKey(), body);
  if (held.isChanged) throw new Error(CHANGED_SINCE);
  if (held.isRepeat && held.isAnew && (await isAnotherOne(held.sentAt))) {
    await open.drop(held.key);
    held = await open.hold(newKey(), body);
  }

  const { key, isRepeat, other } = held;
  if (!isRepeat && other && !(await isMeantToo(other.sentAt))) {
    await open.drop(key);
    throw declined();
  }
  let result: Result;
  try {
    result = await send(key, held.body as Body);
  } catch (error) {
    if (isUndone(error, isRepeat)) await open.drop(key);
    else if (isRepeat) throw toNoReply(error);
    throw error;
  }
  await onDone?.();
  // The user hears of it first. Whatever is sent next waits for this.
  void open.drop(key);
  return result;
}
