import { isAnotherOne } from '@/core/alerts/is-another-one';
import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import { ApiError, isTurnedAway } from './api-error';

function randomText(length: number) {
  return Array.from({ length }, () => Math.floor(Math.random() * 36).toString(36)).join('');
}

/** The "Idempotency-Key" by which the backend knows a repeated stock call. */
export const makeRequestKey = () => `inv_${Date.now()}_${randomText(8)}`;

/** Who sends the same after that long means another one: the pages have shown since what became of the first. */
const REPEAT_MS = 15 * 60_000;

/** The backend looked at the request and booked nothing. Other failures leave open what came of an earlier try. */
const REFUSALS: unknown[] = [400, 409, 422];

/** On the device: a write that was under way when the app ended may have been booked. */
const STORAGE_KEY = 'app.requests.open-keys.v1';

/** A write that nobody knows the outcome of: what counts of it, as a text, and what was sent. */
type Open = { counted: string; body: unknown; key: string; sentAt: number };

type Sending = {
  /** What has to be the same for a write to be the same one, where that is not all of the body. */
  what?: unknown;
  /** There cannot be another one like it. */
  isUnique?: boolean;
};

const toText = (what: unknown) => JSON.stringify(what) ?? '';
const isRecent = ({ sentAt }: Open) => Date.now() - sentAt < REPEAT_MS;

/**
 * Keys for writes that must be booked once. While nobody knows whether the backend has booked one, the same body keeps
 * its key, so that sending it again soon is safe; a success, a refusal or a changed body makes it a new request.
 * Whoever enters the same anew may mean another delivery like it: only they know.
 * The app has one set of them: a second would write over the first on the device.
 */
export function createRequestKeys() {
  const open = new Map<string, Open>();
  /** The keys of what was sent from the form that the user has before them. */
  const sentFromForm = new Set<string>();
  let recalled: Promise<void> | undefined;

  async function recall() {
    const kept = await getStorage<[string, Open][]>(STORAGE_KEY);
    for (const [name, write] of kept ?? []) open.set(name, write);
  }
  const keep = () =>
    setStorage(
      STORAGE_KEY,
      [...open].filter(([, write]) => isRecent(write)),
    );

  function findOpen(name: string, what: unknown) {
    const held = open.get(name);
    return held?.counted === toText(what) && isRecent(held) ? held : undefined;
  }

  function begin(name: string, body: unknown, what = body, repeated = findOpen(name, what)): Open {
    const write = { ...(repeated ?? { counted: toText(what), body, key: makeRequestKey() }), sentAt: Date.now() };
    open.set(name, write);
    sentFromForm.add(write.key);
    return write;
  }

  /** The write that is meant once more, if it is one. It may be answered while the user is asked. */
  async function findRepeated(name: string, what: unknown, isUnique = false) {
    const held = findOpen(name, what);
    if (!held || isUnique || sentFromForm.has(held.key) || !(await isAnotherOne(held.sentAt))) return held;
    open.delete(name);
    return undefined;
  }

  function settle(name: string, error?: unknown, isRepeat = true) {
    const isRefusal = error instanceof ApiError && REFUSALS.includes(error.status);
    if (!error || isRefusal || (!isRepeat && isTurnedAway(error))) open.delete(name);
  }

  return {
    keyFor: (name: string, body: unknown) => begin(name, body).key,
    settle,
    /** A form has opened: what is sent from now on was entered anew. */
    openForm: () => sentFromForm.clear(),
    /** For the next user of the phone, whose writes are their own. */
    async forget() {
      open.clear();
      await removeStorage(STORAGE_KEY);
    },
    /**
     * Sends a write under its key. The name says what is written and where: "restock 30001". Where not all of the body
     * counts, a repeated write is sent as it was the first time.
     */
    async once<Body, Result>(
      name: string,
      body: Body,
      send: (headers: Record<string, string>, body: Body) => Promise<Result>,
      { what = body, isUnique }: Sending = {},
    ) {
      recalled ??= recall();
      await recalled;
      const repeated = await findRepeated(name, what, isUnique);
      const write = begin(name, body, what, repeated);
      // Another one may have taken its place meanwhile.
      const end = (error?: unknown) => open.get(name)?.key === write.key && settle(name, error, Boolean(repeated));
      await keep();
      try {
        const result = await send({ 'Idempotency-Key': write.key }, write.body as Body);
        end();
        return result;
      } catch (error) {
        end(error);
        throw error;
      } finally {
        await keep();
      }
    },
  };
}
