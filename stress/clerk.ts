import type { SpentAct } from './books';
import { wait } from './clock';
import { carryOut, isUnclear, type Person, press, type Reading, think } from './person';
import { newValue } from './records';
import type { Watched } from './sights';

const DECIDED =
  /^(Expense marked as approved|Expense was rejected|Inventory and refund updates|The pending return was)/;
/** Said where others have changed what is decided on: whoever reads it looks at the card again. */
const CHANGED = /^This was changed meanwhile/;
const DECIDED_BEFORE = /already/;
/** What was corrected came too late: the first try had arrived, and somebody has approved it since. */
const AS_FIRST_SENT = 'Recorded without your last changes';

/** Somebody who records what was spent, and decides on what others have handed in, while others do the same. */
export function createClerk(person: Person) {
  const { phone, random, books, colleague, sign, note, fail } = person;
  const form = () => phone.screen.form ?? fail('The form is not on the screen.');
  const waiting = () => phone.screen.waiting ?? fail('What waits is not on the screen.');

  /** Records one expense, which may be corrected before it is certain that it was recorded. */
  async function spend() {
    const description = `${sign} spent ${books.spent.length}`;
    const act: SpentAct = { description, outcome: 'open' };
    books.spent.push(act);
    const title = newValue('expenses', 'title', random);
    let amount = newValue('expenses', 'amount', random);
    const sent: string[] = [];
    const presses: Watched[] = [];
    const type = async (name: string, text: string) => {
      form().fields[name]?.onChangeText(text);
      await wait(20);
    };

    async function enter() {
      await phone.open('newExpense', 0, () => phone.screen.form);
      for (const [name, text] of Object.entries({ title, description, amount })) await type(name, text);
    }

    async function send(isAnother: boolean): Promise<Reading> {
      phone.setAnother(isAnother);
      const answer = await press(
        person,
        () => colleague.decideOn('expenses', books.expensesLike(description)[0]?.id),
        () => {
          sent.push(amount);
          const watched = {
            what: `records ${description}: ${title} for ${amount}`,
            now: () => ({
              amount: books
                .expensesLike(description)
                .map((one) => one.amount)
                .join(' and '),
            }),
            seen: { amount: ['', ...sent] },
            look: /\/expenses\//,
          };
          return { ...watched, press: () => void form().submit(), isReady: () => !form().isSaving };
        },
      );
      if (!answer) return 'look first';
      const { message, watched } = answer;
      presses.push(watched);
      if (message === 'Saved' || message === AS_FIRST_SENT) {
        const wanted = message === 'Saved' ? [amount] : sent;
        const states = presses.flatMap(({ looks, effects }) => [...looks, ...effects]);
        if (!states.some((state) => wanted.includes(String(state.amount)))) fail(`${description} was not saved so.`);
        return 'done';
      }
      if (isUnclear(message) && random.chance(0.4)) {
        amount = newValue('expenses', 'amount', random);
        await think(person);
        await type('amount', amount);
      }
      return 'try again';
    }

    const look = async () => {};
    act.outcome = await carryOut(person, {
      enter,
      send,
      look,
      isThere: () => books.expensesLike(description).length > 0,
    });
    note(`${act.outcome}: ${description}`);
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
        return;
      }
      if (message && !isUnclear(message) && watched.effects.length) fail(`"${message}" was said of a decision.`);
      isWanted = !DECIDED_BEFORE.test(message) && !(CHANGED.test(message) && random.chance(0.5));
      await think(person);
    }
  }

  return {
    async spend() {
      await spend();
      await phone.leave();
    },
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
