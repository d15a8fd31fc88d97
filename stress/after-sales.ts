import type { Random } from '../dev-backend/core/random';
import type { Act, Books } from './books';
import { wait } from './clock';
import type { Phone } from './phone';

interface Clerk {
  phone: Phone;
  random: Random;
  books: Books;
  variants: readonly number[];
  /** No note of another clerk begins like this. */
  sign: string;
  note: (entry: string) => void;
  fail: (message: string) => never;
  restart: () => Promise<void>;
}

type Content = Act['content'];

const NOTHING: Content = { paid: 0, handed: {}, returned: {}, refunded: 0, given: [] };

/** What the app says when it is no use to try the same again. */
const REFUSAL =
  /^(Payment|Delivery|Return|Refund|Return qty|Enter a valid|Only \d|No more than|This sale|Select at least|You cannot)/;

/** Somebody who opens sales that were made before: to take a payment, hand goods over, take some back, or swap them. */
export function createAfterSales({ phone, random, books, variants, sign, note, fail, restart }: Clerk) {
  let lastNote = 0;
  const till = () => phone.screen.till;

  /** The sale as the backend has it now. */
  async function look(id: number) {
    till().openSale(id);
    await phone.waitFor(() => phone.screen.salePage, 'the page of a sale');
    for (;;) {
      const { data, isSuccess } = (await phone.screen.salePage?.refetch()) ?? {};
      if (isSuccess && data) {
        await phone.waitFor(() => phone.screen.sale?.sale === data, 'the sale');
        return data;
      }
      await wait(random.between(500, 5000));
    }
  }

  const page = () => phone.screen.sale ?? fail('The sale is not on the screen.');
  type Page = ReturnType<typeof page>;

  /** A way to enter something, to send it, and to see that its window has closed. */
  interface Way {
    open: (page: Page) => { value: unknown; onTrue: () => void; onFalse: () => void };
    enter: (note: string) => Promise<void>;
    send: (page: Page) => void;
  }

  async function enterRecord(content: Content, text: string) {
    // The page asks only for what still waits.
    const waiting = page().recordDialog.items.map(({ id }) => [id, content.handed[id]] as const);
    content.handed = Object.fromEntries(waiting.flatMap(([id, units]) => (units ? [[id, units]] : [])));
    const { paid, handed } = content;
    const hasGoods = Object.keys(handed).length > 0;
    const action = paid ? (hasGoods ? 'payment_delivery' : 'payment') : 'delivery';
    page().record.change({ action, amount: paid ? String(paid) : '', qtyByItemId: handed, note: text });
    await phone.waitFor(() => page().record.form.note === text, 'the form');
  }

  const returnEntry = (qty: number) => ({
    qty,
    conditions: ['new' as const],
    conditionsQty: {},
    reason: 'dissatisfaction' as const,
  });
  const linesBack = ({ returned }: Content) => ({
    ticked: new Set(Object.keys(returned).map(Number)),
    entries: Object.fromEntries(Object.entries(returned).map(([id, qty]) => [id, returnEntry(qty)])),
  });

  async function enterReturn(content: Content, text: string) {
    page().reverse.change(() => ({ ...linesBack(content), refund: String(content.refunded), note: text }));
    page().reverse.setConfirmation('reverse');
    await phone.waitFor(() => page().reverse.confirmation, 'the wizard');
  }

  async function enterExchange(content: Content, text: string) {
    const { ticked, entries } = linesBack(content);
    page().exchange.change(() => ({ ticked, returns: entries, note: text }));
    await phone.waitFor(() => page().exchange.entries.note === text, 'the exchange');
    for (const { variant, price } of content.given) {
      page().exchange.add({ value: variant, label: '', available: 1, price });
    }
    await phone.waitFor(() => page().exchange.entries.replacements.length, 'the replacement');
    content.paid = Number(page().exchange.entries.payment.amount);
    // The page offers no more than the customer still has.
    for (const { id, delivered_qty, returned_qty } of page().sale.items) {
      const most = delivered_qty - returned_qty;
      if (content.returned[id]) content.returned[id] = Math.min(content.returned[id], most);
    }
  }

  const wayOf = (content: Content): Way => {
    if (content.given.length) {
      return {
        open: ({ exchanging }) => exchanging,
        enter: (text) => enterExchange(content, text),
        send: ({ exchange }) => exchange.confirm(),
      };
    }
    if (content.refunded || Object.keys(content.returned).length) {
      return {
        open: ({ returning }) => returning,
        enter: (text) => enterReturn(content, text),
        send: ({ reverse }) => reverse.handleSubmit(),
      };
    }
    return {
      open: ({ recording }) => recording,
      enter: (text) => enterRecord(content, text),
      send: ({ record }) => record.submit(),
    };
  };

  /** Presses the main button until it is certain what came of it. */
  async function carryOut(act: Act) {
    const way = wayOf(act.content);
    const isOpen = () => phone.screen.sale && way.open(phone.screen.sale).value;
    const close = (outcome: Act['outcome']) => {
      note(`${outcome}: ${act.note}`);
      act.outcome = outcome;
      if (isOpen()) way.open(page()).onFalse();
    };

    for (;;) {
      way.open(page()).onTrue();
      await phone.waitFor(isOpen, 'a window');
      await way.enter(act.note);
      // Nobody presses in the very instant in which a page is drawn.
      await wait(20);
      for (;;) {
        const heard = phone.heard.length;
        const patience = random.chance(0.15) ? Date.now() + random.between(10, 2500) : undefined;
        phone.setAnother(act.tries === 0);
        act.tries += 1;
        note(`sends ${act.note}: ${JSON.stringify(act.content)}`);
        way.send(page());
        if (random.chance(0.3)) way.send(page());
        await phone.waitFor(() => !isOpen() || phone.heard.length > heard, 'an answer', patience);
        // A window closes shortly after the word that all is well.
        await wait(50);
        if (!isOpen()) {
          const isFinished = phone.heard.at(-1) === 'Sale completed successfully.';
          if (isFinished && books.statusOf(act.sale) === 'active') fail(`${act.note} did not complete the sale.`);
          return close('done');
        }
        if (phone.heard.length === heard) {
          await restart();
          break;
        }

        const message = phone.heard.at(-1) ?? '';
        note(`reads "${message}"`);
        const isUnknown = /may or may not/.test(message);
        if (!isUnknown && books.isRecorded(act)) fail(`"${message}" was said of ${act.note}, which was recorded.`);
        if (REFUSAL.test(message)) return close('not done');
        await wait(random.between(200, 5000));
        if (isUnknown && random.chance(0.3)) {
          way.open(page()).onFalse();
          break;
        }
      }
      // Something may still be on its way.
      await wait(60_000);
      await look(act.sale);
      if (books.isRecorded(act)) return close('done');
    }
  }

  /** What there is to do for a sale, as its page shows it. */
  function choose(): Content | undefined {
    const { sale, amountDue, recordDialog } = page();
    const reserved = recordDialog.items.map(({ id, reserved_qty }) => [id, random.between(1, reserved_qty)] as const);
    const returnable = sale.items.filter(({ delivered_qty, returned_qty }) => delivered_qty > returned_qty);
    const [line] = returnable.length ? [random.pick(returnable)] : [];
    const isOpen = sale.status === 'active' || sale.status === 'partial_reversed';
    const money = random.chance(0.5) ? amountDue : Math.ceil(amountDue * 50) / 100;
    const some: Content[] = [];
    if (isOpen && amountDue) some.push({ ...NOTHING, paid: money });
    if (isOpen && reserved.length) some.push({ ...NOTHING, handed: Object.fromEntries(reserved) });
    if (isOpen && amountDue && reserved.length) {
      some.push({ ...NOTHING, paid: money, handed: Object.fromEntries(reserved) });
    }
    if (line && sale.status !== 'reversed') {
      const returned = { [line.id]: random.between(1, line.delivered_qty - line.returned_qty) };
      const refunded = random.chance(0.5) ? Math.min(line.price, sale.amount_paid - sale.amount_refunded) : 0;
      some.push({ ...NOTHING, returned, refunded: Math.floor(refunded * 100) / 100 });
      some.push({ ...NOTHING, returned, given: [{ variant: random.pick(variants), quantity: 1, price: 100 }] });
    }
    return some.length ? random.pick(some) : undefined;
  }

  return async function visitSale() {
    const sales = books.salesOf();
    if (!sales.length) return;
    const { id } = random.pick(sales);
    await look(id);
    const content = choose();
    if (content) {
      lastNote += 1;
      const act: Act = { sale: id, note: `${sign}${lastNote}`, content, tries: 0, outcome: 'open' };
      books.acts.push(act);
      await carryOut(act);
      // The same once more, on purpose.
      if (act.outcome === 'done' && random.chance(0.3)) {
        await look(id);
        const again: Act = { ...act, content: structuredClone(content), tries: 0, outcome: 'open' };
        books.acts.push(again);
        await carryOut(again);
      }
    }
    till().openSale(0);
    await phone.waitFor(() => !phone.screen.salePage, 'the till');
  };
}
