import type { StockAct } from './books';
import { wait } from './clock';
import { carryOut, type Person, press, type Reading } from './person';
import { UNCLEAR } from './unclear';

/** Said where others have moved the same stock: whoever reads it counts again, or leaves it. */
const CHANGED = /^There are (\d+) now/;
/** The count holds, and others have moved the stock right after it. */
const COUNTED = /^\d+ were booked, but there are \d+ now/;
/** Some of what was counted is kept for customers. */
const NO_USE = /Customers have reserved/;

/** Somebody who puts goods on the shelf and counts what is there, while others sell and count the same. */
export function createStockKeeper(person: Person) {
  const { phone, random, books, colleague, variants, sign, note, fail } = person;
  let acts = 0;
  const page = () => phone.screen.stock ?? fail('The variant is not on the screen.');
  const open = (variant: number) => phone.open('stock', variant, () => phone.screen.stock);

  /** Tries until it is certain what came of it. */
  async function record(act: StockAct) {
    const { kind, variant, units } = act;
    /** As long as a number stays as it was typed, it rests on what there was then, or what its user was told since. */
    const seen: number[] = [];
    /** An earlier try may have been booked. */
    let isUnsure = false;

    async function enter() {
      while (!page().batch) await page().findBatch();
      page().open(kind);
      await phone.waitFor(() => page().opened === kind, 'a window');
      seen.push(page().inStock);
      page()[kind].enter(units, act.note);
      await wait(20);
    }

    async function send(): Promise<Reading> {
      /** How many there were at each call. */
      const found: number[] = [];
      const answer = await press(
        person,
        () => colleague.changeStock(variant),
        () => ({
          what: `${act.note}: ${kind} ${units} of ${variant}`,
          now() {
            const inStock = books.inStock(variant);
            found.push(inStock);
            // To goods that come in it doesn't matter how many there are.
            return kind === 'count' ? { 'in stock': inStock } : {};
          },
          seen: { 'in stock': [...seen] },
          look: new RegExp(`/variants/${variant}/`),
          press: () => void page()[kind].submit(),
          isReady: () => !page()[kind].isSaving,
        }),
      );
      const message = answer?.message ?? '';
      if (message === 'Saved' || COUNTED.test(message)) {
        // A count may have held at its first try, and others have moved the stock since.
        if (kind === 'count' ? isUnsure || found.includes(units) : books.isMoved(act)) return 'done';
        fail(`${act.note} was not saved, and there were ${found.join(', then ')}.`);
      }
      isUnsure ||= !answer || UNCLEAR.test(message);
      if (!isUnsure && books.isMoved(act)) fail(`"${message}" was said of ${act.note}, which was booked.`);
      const [isChanged, now] = CHANGED.exec(message) ?? [];
      if (isChanged) seen.push(Number(now));
      // What has changed may be what they did themselves.
      if (!answer || (isChanged && isUnsure)) return 'look first';
      if (isChanged) return 'changed';
      return NO_USE.test(message) ? 'no use' : 'try again';
    }

    const look = () => open(variant).then(phone.look);
    act.outcome = await carryOut(person, { enter, send, look, isThere: () => books.isMoved(act) });
    note(`${act.outcome}: ${act.note}`);
  }

  return async function keepStock() {
    const variant = random.pick(variants);
    await open(variant);
    const kind = random.pick(['receive', 'count'] as const);
    const units = kind === 'receive' ? random.between(1, 6) : Math.max(0, page().inStock + random.between(-2, 3));
    acts += 1;
    const act: StockAct = { kind, variant, units, note: `${sign} stock ${acts}`, outcome: 'open' };
    books.stockActs.push(act);
    await record(act);
    await phone.leave();
  };
}
