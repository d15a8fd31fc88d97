import { getCachedUser } from '@/core/session/cached-user';
import { changeStorage, readStorage } from '@/core/storage/storage';

/**
 * What must be done once is noted on the device before it is sent, until it is answered: a try. What happens to the next
 * one while a try is open:
 *
 * |                                | from the form as it still stands open | from that form, opened again or after a restart |
 * | the same                       | it is the same one                    | the user says whether it is another one          |
 * | something else                 | it corrects the first                 | the user is told of the first, and may send both |
 * | anything of another form       | it is another one                     | it is another one                                |
 *
 * `bookOnce` sends the same one again under its key, by which the backend knows it. `createOnce` has no key: it looks
 * whether the record was made. Neither can correct what was booked: it asks before it sends the second.
 * A thing, like a cart, has one try whoever sends it, and none but the same until somebody says so.
 */

/** For each of the device's users: the app may end, or somebody sign out, before an answer comes. */
const STORAGE_KEY = 'app.requests.open-bookings.v1';

/** Who sends the same after that long means another one: the pages have shown since what became of the first. */
const REPEAT_MS = 15 * 60_000;
/** A form that stays open still means the one that it sent. */
const KEPT_MS = 24 * 60 * 60_000;

type OpenTry = {
  key: string;
  sentAt: number;
  /** Tells it from others without giving away what it is: whoever holds the phone can read this. */
  print: string;
  /** The same of the form that it came from. */
  form?: string;
  /** What was sent, where not all of it counts. */
  body?: unknown;
  /** Records like it that were there before. */
  before?: unknown;
};
type OpenTries = Record<string, OpenTry>;

/** Where something is entered. */
export type Source = {
  /** The form, and the record that it is about: "restock of variant 12". It is known by that after a restart too. */
  form: string;
  /** What the user has before them: as long as it is the same object, they mean the same one. */
  entered: object;
};

export type Tried = Partial<Source> & {
  /** What counts of it: the same again is the same one, tried again. */
  what: unknown;
  /** The name of something on the device that is booked but once, whoever does it and whatever is changed in it. */
  thing?: string;
};

/** The keys under which something was sent, by what the user had before them. */
const sentFrom = new WeakMap<object, Set<string>>();

function keysOf(entered: object): Set<string> {
  const keys = sentFrom.get(entered) ?? new Set();
  sentFrom.set(entered, keys);
  return keys;
}

/** 64 bits of a text. */
function printOf(text: string): string {
  let high = 0xdeadbeef;
  let low = 0x41c6ce57;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    high = Math.imul(high ^ code, 0x9e3779b1);
    low = Math.imul(low ^ code, 0x5f356495);
  }
  return [high, low].map((half) => (half >>> 0).toString(36)).join('-');
}

/** Where a full device takes no more, work goes on. */
const unstored = new Map<string, OpenTries>();

async function change(place: string, edit: (tries: OpenTries) => OpenTries): Promise<void> {
  let edited: OpenTries | undefined;
  try {
    await changeStorage<OpenTries>(place, (stored) => {
      edited = edit(unstored.get(place) ?? stored ?? {});
      return edited;
    });
    unstored.delete(place);
  } catch (error) {
    console.warn('What was sent could not be noted on the device:', error);
    unstored.set(place, edited ?? edit(unstored.get(place) ?? {}));
  }
}

const placeOfUser = async () => `${STORAGE_KEY}:user:${(await getCachedUser())?.id}`;

/** What the device knows of something that is done once: the key that it was sent with, until it is answered. */
export function openTry({ what, thing, form, entered }: Tried) {
  // Whoever signs in meanwhile has their own.
  const place = thing ? STORAGE_KEY : placeOfUser();
  const print = printOf(JSON.stringify(what) ?? '');
  const name = thing ?? print;
  const formPrint = form && printOf(form);
  const sent = entered && keysOf(entered);
  const isOlder = ({ sentAt }: OpenTry, lifeMs: number) => !thing && Date.now() - sentAt >= lifeMs;
  const isMeant = (held: OpenTry) => !isOlder(held, REPEAT_MS) || sent?.has(held.key);
  const isOfForm = (held: OpenTry) => Boolean(formPrint) && held.form === formPrint;
  return {
    /** The one that is open, if it was sent lately or from the same form. */
    async find() {
      const stored = await readStorage<OpenTries>(await place).catch(() => null);
      const held = (unstored.get(await place) ?? stored)?.[name];
      if (!held || !isMeant(held)) return undefined;
      return {
        ...held,
        /** It was changed since. */
        isChanged: held.print !== print,
        /** It was entered anew: then only the user knows which one they mean. */
        isAnew: sent !== undefined && !sent.has(held.key),
      };
    },
    /**
     * Notes it before it is sent, or goes on with the one that `find` gives. `other` is something else that was sent from
     * this form and got no answer either.
     */
    async hold(key: string, { body, before }: Pick<OpenTry, 'body' | 'before'> = {}) {
      const fresh: OpenTry = { key, body, before, print, form: formPrint, sentAt: Date.now() };
      let held = fresh;
      let other: OpenTry | undefined;
      await change(await place, ({ [name]: known, ...others }) => {
        if (known && isMeant(known)) held = known;
        other = Object.values(others).find((one) => isOfForm(one) && !isOlder(one, REPEAT_MS));
        const kept = Object.entries(others).filter(([, one]) => !isOlder(one, KEPT_MS));
        return { ...Object.fromEntries(kept), [name]: { ...held, sentAt: fresh.sentAt } };
      });
      sent?.add(held.key);
      return { key: held.key, body: held.body, isRepeat: held !== fresh, other };
    },
    /** It was done or refused. Another one that has taken its place meanwhile stays. */
    async drop(key?: string) {
      await change(await place, (tries) => {
        const { [name]: known, ...others } = tries;
        return key && known?.key !== key ? tries : others;
      });
    },
    /** The user has heard of what else this form sent: they are not asked about it again. */
    async settleOthers() {
      await change(await place, (tries) =>
        Object.fromEntries(
          Object.entries(tries).map(([known, held]) => [
            known,
            known !== name && isOfForm(held) ? { ...held, form: undefined } : held,
          ]),
        ),
      );
    },
  };
}
