import type { Random } from '../dev-backend/core/random';
import type { Books } from './books';
import { wait } from './clock';
import type { Colleague } from './colleague';
import type { Phone } from './phone';
import type { Press, Watched } from './sights';

/** Somebody who works in the shop, on a bad line, and does what the app says. */
export interface Person {
  phone: Phone;
  random: Random;
  books: Books;
  colleague: Colleague;
  /** What the shop sells. */
  variants: readonly number[];
  /** Names and notes of nobody else begin like this. */
  sign: string;
  /** Writes into the diary, which is shown with a mistake. */
  note: (entry: string) => void;
  fail: (message: string) => never;
  restart: () => Promise<void>;
}

/** The main button of a page. */
interface Button extends Press {
  press: () => void;
  /** It takes another press. */
  isReady: () => boolean;
}

interface Answer {
  /** Empty where there was none: a page that could not be read anew says so by itself. */
  message: string;
  watched: Watched;
}

/** Right after a message that has to be read, no button takes a press. */
export const think = ({ random }: Person) => wait(random.between(1100, 5000));

/**
 * Presses a button while somebody else changes the same thing. Gives nothing where the user lost patience before an
 * answer came, and has started the app anew.
 */
export async function press(
  { phone, random, colleague, note, restart }: Person,
  change: () => Promise<void>,
  getButton: () => Button,
): Promise<Answer | undefined> {
  await colleague.meddle(change);
  const button = getButton();
  const heard = phone.heard.length;
  const patience = random.chance(0.15) ? Date.now() + random.between(10, 2500) : undefined;
  const watched = phone.sights.press(button);
  note(button.what);
  button.press();
  if (random.chance(0.3)) button.press();
  await wait(10);
  const isOver = () => phone.heard.length > heard || button.isReady();
  const isAnswered = await phone.waitFor(isOver, 'an answer', patience);
  phone.sights.end();
  if (!isAnswered) {
    await restart();
    return undefined;
  }
  // A window closes shortly after the word that all is well.
  await wait(50);
  const message = phone.heard.slice(heard).at(-1) ?? '';
  note(`reads "${message}"`);
  return { message, watched };
}

/** What the user makes of an answer. "changed": others have changed what it rests on. */
export type Reading = 'done' | 'no use' | 'changed' | 'try again' | 'look first';

/** Something that is to be done once, whatever the line does. */
interface Task {
  /** Opens its window and enters all of it. */
  enter: () => Promise<unknown>;
  send: () => Promise<Reading>;
  /** Has the page show how things stand. */
  look: () => Promise<unknown>;
  isThere: () => boolean;
}

/** Tries until it is certain what came of it. */
export async function carryOut(person: Person, { enter, send, look, isThere }: Task): Promise<'done' | 'not done'> {
  const { random, phone } = person;
  /** The app may ask whether this is meant beside an earlier one that got no answer. */
  let isAnother = true;
  for (let isWanted = true; isWanted; ) {
    await enter();
    for (let isEntered = true; isEntered; ) {
      phone.setAnother(isAnother, { isThere });
      const reading = await send();
      if (reading === 'done') return 'done';
      isAnother = false;
      // It may be just this that somebody else has done.
      isWanted = reading !== 'no use' && (reading !== 'changed' || random.chance(0.5));
      isEntered = isWanted && reading !== 'look first' && (reading !== 'try again' || random.chance(0.7));
      await think(person);
    }
    // Something may still be on its way.
    await wait(60_000);
    await look();
    if (isThere()) return 'done';
    // Whoever has seen that it isn't there may call it the same one, or another one.
    isAnother = random.chance(0.5);
  }
  return 'not done';
}
