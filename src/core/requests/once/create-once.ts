import { declined } from '@/core/alerts/report-failure';
import { isLocalUpload } from '@/core/formats/form-data';
import { lookAgain } from '@/core/look-again';
import { beforeSending } from '../api-error';
import { getSessionGeneration } from '../session';
import { isUndone, toNoReply } from './book-once';
import { makeIdempotencyKey } from './idempotency-key';
import { openTry, type Source } from './open-try';
import { isAnotherOne, isAnotherOneUnseen, isMeantToo, isMeantTooSeen } from './questions';

type HasId = { id: number };

type Creation<Made extends HasId> = Source & {
  /** What is created, with all that counts of it: the same again is the same one, tried again. */
  what: unknown;
  create: () => Promise<Made>;
  /**
   * Those like it that the backend has, of however many pages. One that was not there before the first try is it. Without
   * it, for a user who may not look, only they can say whether the same again is another one.
   */
  find?: () => Promise<Made[]>;
  /** Those of them that were there before, where that is known without asking. */
  known?: Made[];
  /** Makes what an earlier try has made what it should be by now. */
  change?: (made: Made) => Promise<Made>;
};

const MADE_BEFORE =
  'It was saved after all, as it was before your last changes. Look at it before you save another one.';

type Try = {
  text: string;
  entered: object;
  session: number;
  sentAt: number;
  look?: () => Promise<HasId | undefined>;
  /** It was made, and is being made what it should be by now. */
  isMade?: boolean;
  forget: () => Promise<void>;
};

/** The last try of each form, until it is known what came of it. */
const lastTries = new Map<string, Try>();

/** After a restart, a picture that is chosen again has another name. */
const withoutNames = (what: unknown) => JSON.stringify(what, (_, value) => (isLocalUpload(value) ? 'picture' : value));

/**
 * Creates a record once, where the backend knows no keys and would gladly make it twice. Where no answer came, it is
 * looked whether it was made after all, and as long as that could not be seen, the next try looks first, even after a
 * restart or a new sign-in.
 */
export async function createOnce<Made extends HasId>(creation: Creation<Made>): Promise<Made> {
  const { what, form, entered, create, find, known, change } = creation;
  const text = JSON.stringify(what) ?? '';
  const open = openTry({ what: withoutNames(what), form, entered });
  const session = getSessionGeneration();

  const list = async (toError: (error: unknown) => unknown) =>
    (await find?.().catch((error) => {
      throw toError(error);
    })) ?? [];

  const adopt = async (made: Made, tried: Try) => {
    // Where no answer comes, it is there as it was, or as it should be.
    const look = async () =>
      [await tried.look?.(), ...(await list(toNoReply))].find((one) => one?.id === made.id) ?? made;
    lastTries.set(form, { ...tried, isMade: true, look });
    const changed = change ? await change(made) : made;
    await tried.forget();
    return changed;
  };

  const last = lastTries.get(form);
  if (last && (last.text !== text || last.isMade) && last.session === session) {
    const made = (await last.look?.()) as Made | undefined;
    // A form that stays open corrects what it has sent. What is entered anew may be one more.
    const isCorrection = last.entered === entered && last.look;
    if (isCorrection && made) {
      if (change) return adopt(made, last);
      await last.forget();
      throw lookAgain(MADE_BEFORE);
    }
    if (!isCorrection && (made || !last.look)) {
      const isMeant = await (made ? isMeantTooSeen : isMeantToo)(last.sentAt);
      if (!isMeant) throw declined();
    }
    await last.forget();
  }

  let earlier = await open.find();
  if (earlier && (earlier.isAnew || !find)) {
    const isAnother = await (find ? isAnotherOne : isAnotherOneUnseen)(earlier.sentAt);
    if (!isAnother && !find) throw declined();
    if (isAnother) {
      await open.drop();
      earlier = undefined;
    }
  }
  const isRepeat = earlier !== undefined;
  const before = (earlier?.before as number[]) ?? (known ?? (await list(beforeSending))).map(({ id }) => id);
  const look = async () => (await list(toNoReply)).find(({ id }) => !before.includes(id));
  const forget = async () => {
    lastTries.delete(form);
    await open.drop();
  };
  const { other } = await open.hold(makeIdempotencyKey(), { before });
  // One from before a restart: what was in it is not known any more.
  if (other && !isRepeat) {
    if (!(await isMeantToo(other.sentAt))) {
      await open.drop();
      throw declined();
    }
    await open.settleOthers();
  }
  const tried = { text, entered, session, sentAt: Date.now(), look: find && look, forget };
  lastTries.set(form, tried);

  const found = isRepeat ? await look() : undefined;
  if (found) return adopt(found, tried);
  try {
    const made = await create();
    await forget();
    return made;
  } catch (error) {
    const isOver = isUndone(error, isRepeat);
    // After an unanswered try a refusal may mean that this one has arrived at last, and is in the way.
    const late = isOver && !isRepeat ? undefined : await look().catch(() => undefined);
    if (late) return adopt(late, tried);
    if (isOver) await forget();
    throw isRepeat && !isOver ? toNoReply(error) : error;
  }
}
