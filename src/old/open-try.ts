import { printOf } from '@/core/formats/print-of';
import { isAppLocked } from '@/core/lock/app-locked';
import { getCachedUserId } from '@/core/session/cached-user';
import { keptNotes } from '@/core/storage/kept-notes';
import { currentActivity } from '@/device/app-activity';
import { readFirst } from '@/old/look-again';
import { getSessionGeneration } from '@/old/session';

/**
 * What must be done once is noted on the device before it is sent, until it is answered: a try. What the next press means
 * while one is open is never guessed:
 *
 * |                                | the backend knows its key (`bookOnce`)               | it knows none (`createOnce`)                |
 * | the same, from the open form   | again, by that key; where one like it came, as below | the user is shown what came: is it theirs?  |
 * | the same, entered anew         | the user says: the same, another one, or it is there | the same                                    |
 * | something else, from this form | the user is told of the first, and may send both     | the same, where the first seems to be there |
 *
 * A thing, like a cart, has one try, and none but the same until somebody says so. All of this holds for whoever uses the
 * phone: colleagues hand it on, and serve the same customer. So a form's name says which business or record it is about.
 */

const canReadAll = () => currentActivity() === 'active' && !isAppLocked();

const HOUR_MS = 60 * 60_000;
/** So long it is asked about: a shop may be closed for some days. A form that stays open means the one that it sent, however late. */
const ASKED_MS = 7 * 24 * HOUR_MS;
/** A cart may lie for long. */
const KEPT_MS = 30 * 24 * HOUR_MS;

export type OpenTry = {
  key: string;
  sentAt: number;
  firstAt?: number;
  by?: (number | undefined)[];
  /** Tells it from others without giving away what it is: whoever holds the phone can read this. */
  print: string;
  /** For whoever is asked about it later. No names of people. */
  about?: string;
  /** The same of its form and of what was entered there, until the user has heard of it at the next one like that. */
  forms?: string[];
  /** What was sent, where not all of it counts. */
  body?: unknown;
  /** By what it can be told from what was there before. */
  before?: unknown;
  /** It was answered from elsewhere or to somebody else, or looked up: only its thing and those who sent it still mean it. */
  isAnswered?: boolean;
  /** Who was asked last, and meant another one. Whoever sent it may know nothing of that. */
  apartFor?: number;
  /** Its user knows that it got no answer, or it got one. */
  isTold?: boolean;
};

/** The app may end, or somebody sign out, before an answer comes. */
const notes = keptNotes<OpenTry>('app.requests.open-bookings.v1');

/** Where something is entered. */
export type Source = {
  /** The form, and the record that it is about: "restock of variant 12". It is known by that after a restart too. Further names say what is in it. */
  form: string | string[];
  /** What the user has before them: as long as it is the same object, they mean the same one. */
  entered: object;
};

export type Tried = Partial<Source & Pick<OpenTry, 'about'>> & {
  /** What counts of it: the same again is the same one, tried again. */
  what: unknown;
  /** The name of something on the device that is booked but once, whatever is changed in it. */
  thing?: string;
  /** When its user pressed, in answers that had come by then: those after it nobody had read. */
  pressedAt?: number;
};

/** What the user had before them when they last sent something, by its key. */
const sentFrom = new Map<string, object>();
/** The keys of those than which something is another one, as its user said. */
const toldApart = new Map<unknown, string[]>();

const isOwn = ({ by, apartFor }: OpenTry, user?: number) => by?.includes(user) && apartFor !== user;
const begun = ({ firstAt, sentAt }: Pick<OpenTry, 'firstAt' | 'sentAt'>) => firstAt ?? sentAt;

/** What was done stays known until its user had so long to read of it: should they leave or the app end, it is asked about. */
const READ_SECONDS = 3;
const answered: { session: number; at: number; forget: () => Promise<void> }[] = [];
export let answersSoFar = 0;
let forgetting = Promise.resolve();
let reading: ReturnType<typeof setTimeout>;

/** For whoever knows that the user has read it by now. */
export function forgetAnswered(pressedAt = answersSoFar) {
  forgetting = forgetting.then(async () => {
    if (!canReadAll()) return;
    const read = answered.splice(0, answered.filter(({ at }) => at <= pressedAt).length);
    // The next user of this phone was told nothing.
    for (const { session, forget } of read) if (session === getSessionGeneration()) await forget();
  });
  return forgetting;
}

function forgetOnceRead(secondsLeft = READ_SECONDS) {
  clearTimeout(reading);
  if (secondsLeft === 0) void forgetAnswered();
  else reading = setTimeout(() => forgetOnceRead(canReadAll() ? secondsLeft - 1 : READ_SECONDS), 1000);
}

const changeEach = (edit: (held: OpenTry, known: string) => [name: string, held: OpenTry][]) =>
  notes.change((tries) => Object.fromEntries(Object.entries(tries).flatMap(([known, held]) => edit(held, known))));

const mark = (isMeant: (held: OpenTry, known: string) => boolean, marks: Partial<OpenTry>) =>
  changeEach((held, known) => [[known, isMeant(held, known) ? { ...held, ...marks } : held]]);

/** What got no answer before its user left or the app ended, for them to read of it: what they had before them is gone. */
export async function findUntold() {
  const user = await getCachedUserId();
  const isUntold = (one: OpenTry) => one.about && !one.isTold && !one.isAnswered && one.by?.includes(user);
  const untold = Object.values(await notes.read()).filter((one) => isUntold(one) && Date.now() - one.sentAt < ASKED_MS);
  return { untold, markTold: () => mark(({ key }) => untold.some((one) => one.key === key), { isTold: true }) };
}

/** What the device knows of something that is done once: the key that it was sent with, until it is answered. */
export function openTry({ what, about, thing, form, entered, pressedAt = answersSoFar }: Tried) {
  const session = getSessionGeneration();
  const print = printOf(JSON.stringify(what) ?? '');
  const name = thing ?? print;
  const forms = [form ?? []].flat().map(printOf);
  const isElsewhere = (from: string) => !forms.includes(from);
  const isOfForm = (one: OpenTry) => one.forms?.some((from) => !isElsewhere(from));
  const isFromHere = ({ key }: OpenTry) => entered !== undefined && sentFrom.get(key) === entered;
  const isAnother = ({ key }: OpenTry) => toldApart.get(entered ?? name)?.includes(key);
  const isSame = (held: OpenTry) => held.print === print && !isAnother(held) && (isFromHere(held) || isRecent(held));
  const isMeant = (held: OpenTry) => Boolean(thing) || isRecent(held) || isFromHere(held);
  let seen: string[] = [];
  let user: number | undefined;
  /** Once somebody has meant another one, only its sender is asked all day: many buy the same. */
  const isRecent = (one: OpenTry) => Date.now() - one.sentAt < (one.apartFor && !isOwn(one, user) ? HOUR_MS : ASKED_MS);
  async function read() {
    user = await getCachedUserId();
    await forgetAnswered(pressedAt);
    const tries = await notes.read();
    seen = Object.values(tries).map(({ key }) => key);
    return tries;
  }
  /** A cart may hold other goods by now. The same is still asked about. */
  const freeName = () => changeEach((held, known) => [[known === name ? held.key : known, held]]);
  const drop = (key?: string, isDone = false, reader?: number) =>
    changeEach((held, known) => {
      if (key ? held.key !== key : known !== name) return [[known, held]];
      const isKept = isDone && ![name, held.print, held.key].includes(known);
      // Whoever else has sent it, and handed the phone on since, has heard of nothing.
      const by = (reader && held.by?.filter((sender) => sender !== reader)) || [];
      if (!isKept && !by.length) return [];
      return [[isKept ? known : held.key, { ...held, by, forms: undefined, isAnswered: true }]];
    });
  return {
    /** The one that is open, if it was sent lately or from the same form. */
    async find() {
      const tries = await read();
      const own = tries[name] && isMeant(tries[name]) ? tries[name] : undefined;
      // Goods that lay in a cart may be sold from their own page by now.
      const same = Object.values(tries)
        .filter((one) => isSame(one) && (!one.isAnswered || one.by?.includes(user)))
        .sort((one, other) => begun(one) - begun(other));
      const held = own ?? same[0];
      if (!held) return undefined;
      /** It was entered anew: then only the user knows which one they mean, and sees what has come since the first. */
      const isAnew = held !== own || held.isAnswered || (entered !== undefined && !isFromHere(held));
      const { before } = (isAnew && same[0]) || held;
      const keys = [...new Set([held, ...same].map(({ key }) => key))];
      return { ...held, before, moments: [...same, held].map(begun), isChanged: held.print !== print, isAnew, keys };
    },
    /** Something else that was sent from this form and got no answer either. */
    findOther: async () =>
      Object.values(await read()).findLast((one) => isOfForm(one) && one.print !== print && isRecent(one)),
    /** Notes it before it is sent, or goes on with the one that `find` gives. By then the user has heard of what else this form sent. */
    async hold({ key, by = [], body, before, firstAt = Date.now() }: Pick<OpenTry, 'key'> & Partial<OpenTry>) {
      user = await getCachedUserId();
      const fresh = { key, by: [user, ...by], body, before, print, about, forms, firstAt, sentAt: Date.now() };
      let held = undefined as OpenTry | undefined;
      await forgetAnswered(pressedAt);
      await notes.change((tries) => {
        // Another one from this form has gone out since this one was looked for.
        if (Object.values(tries).some((one) => isOfForm(one) && ![...seen, key].includes(one.key))) return tries;
        const { [name]: known, ...others } = tries;
        const isRepeat = known !== undefined && isMeant(known);
        held = isRepeat ? { ...known, by: [user, ...(known.by ?? [])], before: before ?? known.before } : fresh;
        const tell = (one: OpenTry) => ({
          ...one,
          forms: one.forms?.filter(isElsewhere),
          isTold: one.isTold || (isOfForm(one) && one.by?.includes(user)),
        });
        const kept = Object.entries(others)
          .filter(([, { sentAt }]) => Date.now() - sentAt < KEPT_MS)
          .map(([other, one]) => [other, isRepeat ? one : tell(one)]);
        const sent = { ...held, sentAt: fresh.sentAt, isAnswered: false, isTold: false, apartFor: undefined };
        return { ...Object.fromEntries(kept), [name]: sent };
      });
      if (!held) throw readFirst();
      if (entered) sentFrom.set(held.key, entered);
      return held;
    },
    /** It was done or refused. What has taken its place stays, and so does a cart that was sold from elsewhere: its user is asked. */
    drop,
    /** The same, once the user has read that it was done. Whatever is sent next waits for this. */
    async dropOnceRead(key: string) {
      if (thing) await freeName();
      // Whoever has left meanwhile has read of nothing.
      if (session === getSessionGeneration()) await mark((held) => held.key === key, { isTold: true });
      const reader = await getCachedUserId();
      answersSoFar += 1;
      answered.push({ session, at: answersSoFar, forget: () => drop(key, true, reader) });
      forgetOnceRead();
    },
    lookUp: () => mark((_, known) => known === name, { forms: undefined, isAnswered: true }),
    /** This is another one than those, of which the user may have heard. */
    async tellApart(keys: string[], isTold = true) {
      toldApart.set(entered ?? name, keys.concat(toldApart.get(entered ?? name) ?? []));
      await freeName();
      await mark(({ key }) => keys.includes(key), { forms: undefined, ...(isTold && { apartFor: user }) });
    },
  };
}
