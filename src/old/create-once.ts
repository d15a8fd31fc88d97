import { markTold } from '@/core/alerts/report-failure';
import { isLocalUpload } from '@/core/formats/form-data';
import { sumOf } from '@/core/formats/lists';
import { plainValue, readsAlike, wordsOf } from '@/core/formats/reads-alike';
import type { Words } from '@/core/formats/text';
import { getCachedUserId } from '@/core/session/cached-user';
import type { Ask } from '@/old/ask-here';
import { holdCaller, readFor, whileHere } from '@/old/caller';
import { isUndone, toNoReply, UnsentError } from '@/old/errors';
import { makeIdempotencyKey } from '@/old/idempotency-key';
import { openTry, type Tried } from '@/old/open-try';
import { isThere, MOST_SHOWN, requireMeant, tellThere } from '@/old/questions';
import { isDeclined } from '@/old/report-failure';
import { run, runInTurn, runningOf } from '@/old/single-flight';

type Told<Values> = { [Name in keyof Values]?: Values[Name] | null };

/** How a record is found again, once an answer was lost. */
export type Look<Values extends object, Made extends { id: number }> = {
  /** Those that are there, of however many pages: at least all that came lately. */
  all: (values: Values) => Promise<Made[]>;
  /** Those that were there before, where that is known without asking. */
  known?: Made[];
  /** What the list tells of one, as it is entered. Left out where both have the same names. */
  toValues?: (made: Made) => Told<Values>;
  /**
   * What it is known by, whatever somebody corrects in it: its name, its sum. One of them is enough. Left out where few are
   * added: then whichever has come since is shown.
   */
  by?: readonly (keyof Values & string)[];
  say: (made: Made) => Words;
  /** Two equal ones make no sense: one that holds all that was entered is it. */
  isOnly?: boolean;
  /** It goes out even while they can't be listed. */
  isUrgent?: boolean;
};

export type FindMade<Values extends object, Made extends { id: number }> = {
  /** Where it is entered, and what it adds to: "task in store 3". */
  form: string;
  /** None for a user who may not look: then only they can say whether the same again is another one. */
  look?: Look<Values, Made>;
  /** For whoever is asked about it later. No names of people. */
  about?: (values: Values) => string;
  /** Another text is another one, without a question. */
  isMessage?: boolean;
};

type Creation<Values extends object, Made extends { id: number }> = FindMade<Values, Made> & {
  /** What is entered: the same again is the same one, tried again. */
  values: Values;
  pressedAt?: Tried['pressedAt'];
  create: () => Promise<Made>;
  /** Comes before it is forgotten, also where it was there already: until this has worked, the same again is the same one. */
  onMade?: (made: Made) => Promise<unknown>;
};

/** What reads alike is the same. After a restart, a picture that is chosen again has another name. */
const asRead = (what: unknown) =>
  JSON.stringify(what, (_, value) => (isLocalUpload(value) ? 'picture' : plainValue(value)));

/**
 * Creates a record once, where the backend knows no keys and would gladly make it twice. What an unanswered try has made
 * is neither guessed nor changed: the user is shown what has come since, and says whether it is theirs.
 */
export async function createOnce<Values extends object, Made extends { id: number }>(
  creation: Creation<Values, Made>,
  ask: Ask,
): Promise<Made> {
  const { form: from, values, create, pressedAt, about, onMade, look, isMessage } = creation;
  const { toValues = (made: object) => made, by, say = () => [] }: Partial<Look<Values, Made>> = look ?? {};
  const what = asRead([from, values]);
  const checkCaller = await holdCaller();
  // Whoever uses the phone next knows of the same one, and of nothing else that was sent.
  const marks = ['', ...(by ?? []).map((name) => values[name]).filter(Boolean)].map(asRead);
  const user = await getCachedUserId();
  const form = isMessage ? undefined : marks.map((mark) => `${from} ${mark} of user ${user}`);
  const open = openTry({ what, about: about?.(values), form, entered: values, pressedAt });
  const read = (isRepeat?: boolean) => readFor(checkCaller, async () => look?.all(values), isRepeat);

  /** What has come since a try, the first of it first. */
  const cameSince = (before: unknown, there: Made[]) =>
    there
      .filter(({ id }) => id > ((before as { lastId?: number })?.lastId ?? Number.POSITIVE_INFINITY))
      .sort((a, b) => a.id - b.id);
  /** Those of them that are like what was entered, the likest first. */
  function alike(came: Made[]) {
    if (!by) return came;
    const likeness = (made: Made) =>
      sumOf(by, (name) => {
        const words = wordsOf(values[name]);
        return wordsOf(toValues(made)[name]).filter((word) => words.includes(word)).length;
      });
    return came.filter(likeness).sort((a, b) => likeness(b) - likeness(a));
  }

  /** Which of those that have come the user has made, if any. */
  async function findOwn(came: Made[], since: number) {
    const holdsAll = (made: Told<Values>) =>
      Object.entries(values).every(([name, value]) => readsAlike(value, made[name as keyof Values]));
    const whole = look?.isOnly && came.find((made) => holdsAll(toValues(made)));
    // A message shows where it was written.
    if (whole && !isMessage) tellThere([say(whole)]);
    if (whole) return whole;
    // One by one: what follows goes on with the one that is meant.
    for (const made of came.slice(0, MOST_SHOWN)) if (await isThere(ask, since, [say(made)])) return made;
    return undefined;
  }

  async function send(seen?: Made[]): Promise<Made> {
    const earlier = await open.find();
    const last = earlier ?? (await open.findOther());
    // It may arrive while they are listed.
    const isSending = last && runningOf(last.key);
    const there =
      seen ??
      (last ? undefined : look?.known) ??
      (await read(Boolean(earlier)).catch((error) => {
        if (!look?.isUrgent) throw error;
      }));

    const came = last && there && !isSending ? cameSince(last.before, there) : undefined;
    const own = earlier && came && (await findOwn(alike(came), earlier.sentAt));
    if (own) {
      markTold(own);
      await onMade?.(own);
      await open.dropOnceRead(earlier.key);
      return own;
    }
    const mayBeThere = came?.length !== 0;
    if (last && mayBeThere && !(earlier && came)) await requireMeant(ask, last, came?.map(say));
    // Whoever sent the first may still enter it anew: it is shown then. Of another one that never came nobody is asked again.
    if (last && mayBeThere === Boolean(earlier)) await open.tellApart(earlier?.keys ?? [last.key], mayBeThere);

    await checkCaller();
    const isRepeat = Boolean(earlier && there);
    const before = { lastId: Math.max(0, ...(there ?? []).map(({ id }) => id)) };
    const { key } = await open.hold({ key: makeIdempotencyKey(), before });
    let made: Made;
    try {
      made = await run(key, whileHere(create));
    } catch (error) {
      const isOver = isUndone(error, isRepeat);
      // After an unanswered try a refusal may mean that this one has arrived at last, and is in the way.
      const now = isOver && !isRepeat ? undefined : await read().catch(() => undefined);
      if (now && alike(cameSince(before, now)).length)
        return send(now).catch((later) => {
          throw later instanceof UnsentError && !isDeclined(later) ? toNoReply(error) : later;
        });
      if (isOver) await open.drop();
      throw isRepeat && !isOver && !isDeclined(error) ? toNoReply(error) : error;
    }
    await onMade?.(made);
    await open.dropOnceRead(key);
    return made;
  }
  // Somebody may have left its form, and have entered the same anew.
  return runInTurn(what, () => send());
}
