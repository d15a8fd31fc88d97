import { wait } from './clock';
import { type Person, press, think } from './person';
import { FORMS, type FormName, newValue } from './records';
import type { Facts, Press } from './sights';
import { UNCLEAR } from './unclear';

/** Said at a field that somebody else has changed too, with what it holds by now. */
const OTHERS = /^By now this is (?:“(.*)”|empty)\./;
const NOT_ANY_MORE = /can be edited|already/;

/** Somebody who changes a field or two of a record, while others change the same one. */
export function createEditor(person: Person) {
  const { phone, random, books, colleague, variants, fail } = person;
  const form = () => phone.screen.form ?? fail('The form is not on the screen.');

  /** What somebody types into a form, and what they have seen where they did. */
  function createEntry(name: FormName) {
    const { kind, within } = FORMS[name];
    const typed: Facts = {};
    const seen: Record<string, unknown[]> = {};
    /** What got no answer may stand there at any time. */
    const sent: Record<string, unknown[]> = {};
    const type = async (field: string, text: string) => {
      form().fields[field]?.onChangeText(text);
      await wait(20);
    };
    return {
      typed,
      knows: (): Press['seen'] =>
        Object.fromEntries(Object.entries(seen).map(([path, values]) => [path, [...values, ...(sent[path] ?? [])]])),
      async change(field: string) {
        const path = within + field;
        const shown = form().fields[field]?.value;
        // Once it was saved, the field shows what others make of it.
        if (shown !== typed[path]) seen[path] = [shown];
        const text = newValue(kind, path, random);
        // The same again is no change.
        if (text === shown) return;
        typed[path] = text;
        await type(field, text);
      },
      doubt() {
        for (const [path, text] of Object.entries(typed)) sent[path] = [...(sent[path] ?? []), text];
      },
      /** Reads what somebody else has put there, and keeps that or their own. */
      async settle(field: string, theirs: string) {
        seen[within + field] = [theirs];
        if (random.chance(0.5)) {
          // Also where they had put it back: that is theirs now.
          typed[within + field] = form().fields[field]?.value;
          return;
        }
        // Whoever is fine with it has changed nothing.
        delete typed[within + field];
        delete seen[within + field];
        await type(field, theirs);
      },
    };
  }

  return async function edit() {
    const name = random.pick(Object.keys(FORMS) as FormName[]);
    const { kind, fields } = FORMS[name];
    const ids = { stores: [phone.store.id], variants, expenses: books.openExpenses() }[kind];
    if (!ids.length) return;
    const id = random.pick(ids);
    await phone.open(name, id, () => phone.screen.form);
    const { typed, knows, change, doubt, settle } = createEntry(name);
    const chosen = fields.filter(() => random.chance(0.5));
    for (const field of chosen) await change(field);

    /** The record as the app has found it or left it, at each press. */
    const states: Facts[][] = [];
    for (let isWanted = chosen.length > 0; isWanted; ) {
      const answer = await press(
        person,
        () => colleague.changeRecord(kind, id),
        () => ({
          what: `changes the ${name} ${id}: ${JSON.stringify(typed)}`,
          now: () => books.factsOf(kind, id),
          seen: knows(),
          look: new RegExp(`/${id}/`),
          press: () => void form().submit(),
          isReady: () => !form().isSaving,
        }),
      );
      if (!answer) return;
      const { message, watched } = answer;
      states.push(watched.looks, watched.effects);
      if (message === 'Saved') {
        const wasThere = ([path, text]: [string, unknown]) => states.flat().some((facts) => facts[path] === text);
        if (!Object.entries(typed).every(wasThere)) fail(`The ${name} ${id} was not saved as it was typed.`);
        break;
      }
      const isUnknown = UNCLEAR.test(message);
      if (!isUnknown && watched.effects.length) fail(`"${message}" was said of the ${name} ${id}, which was saved.`);
      isWanted = !NOT_ANY_MORE.test(message);
      await think(person);
      if (isUnknown) doubt();
      // Also where they have typed nothing: a price goes with its cost.
      for (const field of fields) {
        const [isOfOthers, theirs = ''] = OTHERS.exec(form().fields[field]?.errorMessage ?? '') ?? [];
        // A sum is said as one, and typed as a number.
        if (isOfOthers) await settle(field, /^₦/.test(theirs) ? theirs.replace(/[₦,]/g, '') : theirs);
        if (chosen.includes(field) && random.chance(0.2)) await change(field);
      }
    }
    await phone.leave();
  };
}
