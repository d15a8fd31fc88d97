import { isAnotherOne, isAnotherOneUnseen, isMeantToo } from '@/core/alerts/is-another-one';
import { declined } from '@/core/alerts/report-failure';
import { isLocalUpload } from '@/core/formats/form-data';
import { beforeSending, UnsentError } from './api-error';
import { isUndone, toNoReply } from './book-once';
import { openBooking } from './open-booking';
import { makeRequestKey } from './request-key';

type HasId = { id: number };

type Creation<Made extends HasId> = {
  /** What is created, with all that counts of it: the same again is the same one, tried again. */
  what: unknown;
  /** The form that it comes from: what is entered in another one may be meant as another record. */
  entered?: object;
  create: () => Promise<Made>;
  /**
   * Those like it that the backend has. One that was not there before the first try is it. Without it, for a user who
   * may not look, only they can say whether the same again is another one.
   */
  find?: () => Promise<Made[]>;
  /** Those of them that were there before, where that is known without asking. */
  known?: Made[];
  /** Makes what an earlier try has made what it should be by now. */
  change?: (made: Made) => Promise<Made>;
};

const MADE_BEFORE =
  'It was saved after all, as it was before your last changes. Look at it before you save another one.';

/** The last try of a form, until it is known what came of it. */
type Try = { text: string; sentAt: number; look: () => Promise<HasId | undefined>; forget: () => Promise<void> };
const lastTries = new WeakMap<object, Try>();

/** A picture that is chosen again has another name. */
const toText = (what: unknown) => JSON.stringify(what, (_, value) => (isLocalUpload(value) ? undefined : value));

/**
 * Creates a record once, where the backend knows no keys and would gladly make it twice. Where no answer came, it is
 * looked whether it was made after all, and as long as that could not be seen, the next try looks first, even after a
 * restart or a new sign-in.
 */
export async function createOnce<Made extends HasId>(creation: Creation<Made>): Promise<Made> {
  const { entered = {}, create, find, known, change } = creation;
  const text = toText(creation.what);
  const open = openBooking({ what: text, entered: creation.entered });

  const adopt = async (made: Made, { forget }: Try) => {
    const changed = change ? await change(made) : made;
    await forget();
    return changed;
  };

  const last = lastTries.get(entered);
  if (last && last.text !== text) {
    if (!find && !(await isMeantToo(last.sentAt))) throw declined();
    const made = (await last.look()) as Made | undefined;
    if (made && change) return adopt(made, last);
    await last.forget();
    if (made) throw new UnsentError(undefined, MADE_BEFORE);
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
  const list = async (toError: (error: unknown) => unknown) =>
    (await find?.().catch((error) => {
      throw toError(error);
    })) ?? [];
  const before = (earlier?.body as number[]) ?? (known ?? (await list(beforeSending))).map(({ id }) => id);
  const look = async () => (await list(toNoReply)).find(({ id }) => !before.includes(id));
  const forget = async () => {
    lastTries.delete(entered);
    await open.drop();
  };
  const now = { text, sentAt: Date.now(), look, forget };
  lastTries.set(entered, now);
  await open.hold(makeRequestKey(), before);

  const found = isRepeat ? await look() : undefined;
  if (found) return adopt(found, now);
  try {
    const made = await create();
    await forget();
    return made;
  } catch (error) {
    const isOver = isUndone(error, isRepeat);
    // After an unanswered try a refusal may mean that this one has arrived at last, and is in the way.
    const late = isOver && !isRepeat ? undefined : await look().catch(() => undefined);
    if (late) return adopt(late, now);
    if (isOver) await forget();
    throw isRepeat && !isOver ? toNoReply(error) : error;
  }
}
