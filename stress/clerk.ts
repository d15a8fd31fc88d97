import type { SpentAct } from './books';
import { wait } from './clock';
import { carryOut, type Person, press, type Reading, think } from './person';
import { newValue } from './records';
import type { Facts } from './sights';
import { UNCLEAR } from './unclear';

const DECIDED =
  /^(Expense marked as approved|Expense was rejected|Inventory and refund updates|The pending return was)/;
/** Said where others have changed what is decided on: whoever reads it looks at the card again. */
const CHANGED = /^This was changed meanwhile/;
const DECIDED_BEFORE = /already/;

/** Somebody who records what was spent, and decides on what others have handed in, while others do the same. */
export function createClerk(person: Person) {
  const { phone, random, books, colleague, sign, note, fail } = person;
  const form = () => phone.screen.form ?? fail('The form is not on the screen.');
  const waiting = () => phone.screen.waiting ?? fail('What waits is not on the screen.');

  /** Records an expense on the road, where the line is bad, and may correct it before it is certain that it was recorded. */
  async function spend() {
    const { badness } = phone.line;
    phone.line.badness = 0.6;
    const act: SpentAct = { description: `${sign} spent ${books.spent.length}`, outcome: 'open' };
    const { description } = act;
    books.spent.push(act);
    const title = newValue('expenses', 'title', random);
    let amount = newValue('expenses', 'amount', random);
    const sent: string[] = [];
    /** All that was found, or made of it, at each press. */
    const states: Facts[][] = [];
    const standing = () => books.expensesLike(description);

    async function type(fields: object) {
      for (const [name, text] of Object.entries(fields)) {
        form().fields[name]?.onChangeText(text);
        await wait(20);
      }
    }

    async function send(): Promise<Reading> {
      sent.push(amount);
      const answer = await press(
        person,
        () => colleague.decideOn('expenses', standing()[0]?.id),
        () => ({
          what: `records ${description}: ${title} for ${amount}`,
          now: () => ({
            amount: standing()
              .map((expense) => expense.amount)
              .join(' and '),
          }),
          seen: { amount: ['', ...sent] },
          look: /\/expenses\//,
          press: () => void form().submit(),
          isReady: () => !form().isSaving,
        }),
      );
      if (!answer) return 'look first';
      const { message, watched } = answer;
      states.push(watched.looks, watched.effects);
      if (message === 'Saved') {
        if (!states.flat().some((state) => String(state.amount) === amount)) fail(`${description} was not saved so.`);
        return 'done';
      }
      if (UNCLEAR.test(message) && random.chance(0.7)) {
        amount = newValue('expenses', 'amount', random);
        await think(person);
        await type({ amount });
      }
      return 'try again';
    }

    act.outcome = await carryOut(person, {
      async enter() {
        await phone.open('newExpense', 0, () => phone.screen.form);
        await type({ title, description, amount });
      },
      send,
      look: phone.leave,
      isThere: () => standing().length > 0,
    });
    note(`${act.outcome}: ${description}`);
    phone.line.badness = badness;
    await phone.leave();
  }

  /** Says yes or no to something that others can change, or decide on. */
  async function decideOn(kind: 'expenses' | 'returns', id: number) {
    const card = () => waiting()[kind].find((item) => item.id === id);
    const decision = random.pick(['approve', 'approve', 'reject'] as const);
    for (let isWanted = true; isWanted && card(); ) {
      const answer = await press(
        person,
        () => colleague.changePaper(kind, id),
        () => ({
          what: `${decision}s the ${kind} ${id}`,
          now: () => ({ card: books.cardOf(kind, id) }),
          seen: { card: [`${card()?.shown} pending`] },
          look: /\/approvals\//,
          press: () => card()?.decide(decision),
          isReady: () => !waiting().isBusy,
        }),
      );
      if (!answer) return;
      const { message, watched } = answer;
      if (DECIDED.test(message)) {
        const wanted = decision === 'reject' ? 'rejected' : kind === 'expenses' ? 'approved' : 'completed';
        if (!books.cardOf(kind, id).endsWith(wanted)) fail(`"${message}" was said of ${books.cardOf(kind, id)}.`);
        // What has just moved under the finger takes no press, and nor does what is opened next.
        await think(person);
        return;
      }
      if (message && !UNCLEAR.test(message) && watched.effects.length) fail(`"${message}" was said of a decision.`);
      isWanted = !DECIDED_BEFORE.test(message) && !(CHANGED.test(message) && random.chance(0.5));
      await think(person);
    }
  }

  return {
    spend,
    async decide() {
      if (random.chance(0.5)) colleague.handInReturn();
      await phone.open('approvals', 0, () => phone.screen.waiting);
      const cards = (['expenses', 'returns'] as const).flatMap((kind) =>
        waiting()[kind].map(({ id }) => ({ kind, id })),
      );
      if (cards.length) {
        const { kind, id } = random.pick(cards);
        await decideOn(kind, id);
      }
      await phone.leave();
    },
  };
}
