import { ApiError } from './api-error';

function randomText(length: number) {
  return Array.from({ length }, () => Math.floor(Math.random() * 36).toString(36)).join('');
}

/** The "Idempotency-Key" by which the backend knows a repeated stock call. */
export const makeRequestKey = () => `inv_${Date.now()}_${randomText(8)}`;

/** Who sends the same after that long means another one: the pages have shown since what became of the first. */
const REPEAT_MS = 15 * 60_000;

/** The backend looked at the request and booked nothing. Other failures leave open what came of an earlier try. */
const REFUSALS: unknown[] = [400, 409, 422];

/**
 * Keys for writes that must be booked once. While nobody knows whether the backend has booked one, the same body keeps
 * its key, so that sending it again soon is safe; a success, a refusal or a changed body makes it a new request.
 */
export function createRequestKeys(makeKey = makeRequestKey) {
  const open = new Map<string, { body: string; key: string; sentAt: number }>();

  function keyFor(name: string, body: unknown): string {
    const text = JSON.stringify(body) ?? '';
    const held = open.get(name);
    const isRepeat = held?.body === text && Date.now() - held.sentAt < REPEAT_MS;
    const key = isRepeat ? held.key : makeKey();
    open.set(name, { body: text, key, sentAt: Date.now() });
    return key;
  }

  function settle(name: string, error?: unknown) {
    const isSettled = !error || (error instanceof ApiError && REFUSALS.includes(error.status));
    if (isSettled) open.delete(name);
  }

  return {
    keyFor,
    settle,
    /** Sends a write under its key. The name says what is written and where: "restock 30001". */
    async once<Result>(name: string, body: unknown, send: (headers: Record<string, string>) => Promise<Result>) {
      try {
        const result = await send({ 'Idempotency-Key': keyFor(name, body) });
        settle(name);
        return result;
      } catch (error) {
        settle(name, error);
        throw error;
      }
    },
  };
}
