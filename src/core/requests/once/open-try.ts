import { getCachedUser } from '@/core/session/cached-user';
import { changeStorage, readStorage } from '@/core/storage/storage';

/** On the device, for each of its users: the app may end, or somebody sign out, before an answer comes. */
const STORAGE_KEY = 'app.requests.open-bookings.v1';

/** Who sends the same after that long means another one: the pages have shown since what became of the first. */
const REPEAT_MS = 15 * 60_000;
/** A form that stays open still means the one that it sent. */
const KEPT_MS = 24 * 60 * 60_000;

/** Something was sent to be booked, and nobody knows whether it was. */
type OpenBooking = {
  key: string;
  sentAt: number;
  /** Tells it from others without giving away what it is: whoever holds the phone can read this. */
  print: string;
  body?: unknown;
};
type OpenBookings = Record<string, OpenBooking>;

export type Booked = {
  /** What counts of it: the same again is the same one, tried again. */
  what: unknown;
  /** The name of something on the device that is booked but once, whoever does it and whatever is changed in it. */
  thing?: string;
  /** What the user has before them: as long as it is the same object, they mean the same one. Without, there is no other. */
  entered?: object;
  /** Where it was entered, if that outlasts it: an unanswered one from there is asked about before the next is sent. */
  page?: object;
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
const unstored = new Map<string, OpenBookings>();

async function change(place: string, edit: (bookings: OpenBookings) => OpenBookings): Promise<void> {
  let edited: OpenBookings | undefined;
  try {
    await changeStorage<OpenBookings>(place, (stored) => {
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

/** What the device knows of something that is booked once: the key that it was sent with, until it is answered. */
export function openBooking({ what, thing, entered, page = entered }: Booked) {
  // Whoever signs in meanwhile has their own.
  const place = thing ? STORAGE_KEY : placeOfUser();
  const print = printOf(JSON.stringify(what) ?? '');
  const name = thing ?? print;
  const sent = entered && keysOf(entered);
  const sentFromPage = page && keysOf(page);
  const isOlder = ({ sentAt }: OpenBooking, lifeMs: number) => !thing && Date.now() - sentAt >= lifeMs;
  const isMeant = (held: OpenBooking) => !isOlder(held, REPEAT_MS) || sent?.has(held.key);
  /** Whether it was changed since, and whether it was entered anew: then only the user knows which one they mean. */
  const judge = (held: OpenBooking) => ({
    ...held,
    isChanged: held.print !== print,
    isAnew: sent !== undefined && !sent.has(held.key),
  });
  return {
    async find() {
      const stored = await readStorage<OpenBookings>(await place).catch(() => null);
      const held = (unstored.get(await place) ?? stored)?.[name];
      return held && isMeant(held) ? judge(held) : undefined;
    },
    /**
     * Gives the one that is held, if it was sent lately or from the same form; else holds a new one. `other` is one from
     * the same page that got no answer either.
     */
    async hold(key: string, body?: unknown) {
      const fresh: OpenBooking = { key, body, print, sentAt: Date.now() };
      let held = fresh;
      let other: OpenBooking | undefined;
      await change(await place, ({ [name]: known, ...others }) => {
        if (known && isMeant(known)) held = known;
        other = Object.values(others).find((one) => sentFromPage?.has(one.key) && !isOlder(one, REPEAT_MS));
        const kept = Object.entries(others).filter(([, other]) => !isOlder(other, KEPT_MS));
        return { ...Object.fromEntries(kept), [name]: { ...held, sentAt: fresh.sentAt } };
      });
      const judged = { ...judge(held), isRepeat: held !== fresh, other };
      sent?.add(held.key);
      sentFromPage?.add(held.key);
      return judged;
    },
    /** It was booked or refused. Another one that has taken its place meanwhile stays. */
    async drop(key?: string) {
      await change(await place, (bookings) => {
        const { [name]: known, ...others } = bookings;
        return key && known?.key !== key ? bookings : others;
      });
    },
  };
}
