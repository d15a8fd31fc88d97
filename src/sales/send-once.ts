import { isAnotherOne } from '@/core/alerts/is-another-one';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { ApiError, isNoReply, isTurnedAway } from '@/core/requests/api-error';
import { forgetSaleIdempotencyKey, rememberSaleIdempotencyKey } from './sale-keys';

const BEFORE_REPEAT_MS = 1000;

const statusOf = (error: unknown) => getQueryErrorStatus(error) ?? 0;

/** The backend looked at the call and did nothing. Any other failure leaves open what came of an earlier try. */
const isRefusal = (error: unknown) => [400, 422].includes(statusOf(error));

/** Whether it is certain that nothing came of a call, whatever its tries. */
export const isUndone = (error: unknown, isRepeat: boolean) => isRefusal(error) || (!isRepeat && isTurnedAway(error));

/** Whatever went wrong now, an earlier try may have done it. */
const toNoReply = (error: unknown) => (isNoReply(error) ? error : new ApiError('No answer', { cause: error }));

/** Where the answer got lost, the backend is asked again under the same key, and says what came of the call. */
async function sendUntilAnswered<Result>(send: () => Promise<Result>): Promise<Result> {
  try {
    return await send();
  } catch (lost) {
    if (!isNoReply(lost)) throw lost;
    await new Promise((resolve) => setTimeout(resolve, BEFORE_REPEAT_MS));
    return send().catch((error) => {
      throw isRefusal(error) ? error : lost;
    });
  }
}

interface Once<Result> {
  /** What has to be the same for a call to be the same one, tried again. */
  fingerprint: string;
  /** What the user has before them: as long as this is the same object, they mean the same thing. */
  entered?: object;
  send: (key: string) => Promise<Result>;
  /** Comes before the call is forgotten: should the app end first, it is still known when it is tried again. */
  onDone?: () => Promise<void>;
}

/** What was sent since the app started. */
const sent = new WeakSet<object>();

/**
 * Has the backend do something once, however often it is sent until an answer comes, even after a restart. Whoever enters
 * the same anew may mean another sale, payment or return like it: only they know. Without `entered`, there is no other.
 */
export async function sendOnce<Result>(call: Once<Result>): Promise<Result> {
  const { fingerprint, entered, send, onDone } = call;
  const { key, since, isRepeat } = await rememberSaleIdempotencyKey(fingerprint);
  if (isRepeat && entered && !sent.has(entered) && (await isAnotherOne(since))) {
    await forgetSaleIdempotencyKey(fingerprint);
    return sendOnce(call);
  }
  if (entered) sent.add(entered);
  let result: Result;
  try {
    result = await sendUntilAnswered(() => send(key));
  } catch (error) {
    if (isUndone(error, isRepeat)) await forgetSaleIdempotencyKey(fingerprint);
    else if (isRepeat) throw toNoReply(error);
    throw error;
  }
  await onDone?.();
  // The user hears of it first. Whatever is sent next waits for this.
  void forgetSaleIdempotencyKey(fingerprint);
  return result;
}
