import { isSame } from '@/core/formats/lists';
import type { Sale } from '@/records/sale';
import { readSale } from '@/sales/read-sale';
import { returnableQty } from '@/sales/returns/return-rules';
import type { Act } from './books';
import { wait } from './clock';
import { carryOut, type Person, press, type Reading } from './person';
import { asSeen, type Facts } from './sights';
import { UNCLEAR } from './unclear';

type Content = Act['content'];

const NOTHING: Content = { paid: 0, handed: {}, returned: {}, refunded: 0, given: [] };

/** The figures of a sale on which an entry rests. */
function figuresOf(sale: Sale, { paid, handed, returned, refunded, given }: Content): Facts {
  const facts: Facts = {};
  if (paid && !given.length) facts['left to pay'] = sale.amount_due;
  if (refunded || given.length) facts['to refund'] = Math.round((sale.amount_paid - sale.amount_refunded) * 100);
  for (const item of sale.items) {
    if (handed[item.id]) facts[`fetched of ${item.id}`] = item.delivered_qty;
    if (returned[item.id]) facts[`handed over of ${item.id}`] = returnableQty(item);
  }
  return facts;
}

/** Said where others have changed what an entry rests on: whoever reads it looks at the page and decides anew. */
const CHANGED = /^By now /;

/** The window closes then, and nothing was sent. */
const PARTS_CAME = /^Recorded since your last try/;

/** What the app says when it is no use to try the same again. */
const REFUSAL =
  /^(Payment|Delivery|Return|Refund|Return qty|Enter a valid|Only \d|No more than|This sale|Select at least|You cannot)/;

/** Somebody who opens sales that were made before: to take a payment, hand goods over, take some back, or swap them. */
export function createAfterSales(person: Person) {
  const { phone, random, books, colleague, variants, sign, note, fail } = person;
  let lastNote = 0;
  const till = () => phone.screen.till;

  /** The sale as the backend has it now. */
  async function look(id: number) {
    till().open('sale', id);
    const data = await phone.look();
    await phone.waitFor(() => phone.screen.sale?.sale === data, 'the sale');
  }

  const page = () => phone.screen.sale ?? fail('The sale is not on the screen.');
  type Page = ReturnType<typeof page>;

  /** A way to enter something, to send it, and to see that its window has closed. */
  interface Way {
    open: (page: Page) => { value: unknown; sale: Sale; onTrue: () => void; onFalse: () => void };
    enter: (act: Act) => Promise<void>;
    send: (page: Page, act: Act) => void;
    isSending: (page: Page) => boolean;
  }

  /** The page asks only for what still waits. */
  function keepWaiting({ recordDialog }: Page, content: Content) {
    const waiting = recordDialog.items.map(({ id }) => [id, content.handed[id]] as const);
    content.handed = Object.fromEntries(waiting.flatMap(([id, units]) => (units ? [[id, units]] : [])));
  }

  async function enterRecord({ content, note: text }: Act) {
    keepWaiting(page(), content);
    const { paid, handed } = content;
    const hasGoods = Object.keys(handed).length > 0;
    const action = paid ? (hasGoods ? 'payment_delivery' : 'payment') : 'delivery';
    page().record.change({ action, amount: paid ? String(paid) : '', qtyByItemId: handed, note: text });
    await phone.waitFor(() => page().record.form.note === text, 'the form');
  }

  function submitRecord(shown: Page, { content }: Act) {
    keepWaiting(shown, content);
    shown.record.submit();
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

  async function enterReturn({ content, note: text }: Act) {
    page().reverse.change(() => ({ ...linesBack(content), refund: String(content.refunded), note: text }));
    page().reverse.setConfirmation('reverse');
    await phone.waitFor(() => page().reverse.confirmation, 'the wizard');
  }

  async function enterExchange({ content, note: text }: Act) {
    const { ticked, entries } = linesBack(content);
    page().exchange.change(() => ({ ticked, returns: entries, note: text }));
    await phone.waitFor(() => page().exchange.entries.note === text, 'the exchange');
    for (const { variant, price } of content.given) {
      page().exchange.add({ value: variant, label: '', product: '', available: 1, price, called: price });
    }
    await phone.waitFor(() => page().exchange.entries.replacements.length, 'the replacement');
    content.paid = Number(page().exchange.entries.payment.amount);
  }

  function confirmExchange({ exchange, exchangeDialog }: Page, { content }: Act) {
    const { returned } = content;
    // The price may have changed since, which they have read.
    content.given = exchange.entries.replacements.map(({ value: variant, quantity, price }) => ({
      variant,
      quantity,
      price,
    }));
    content.paid = Number(exchange.entries.payment.amount);
    // The page offers no more than the customer still has, and nobody is taking back already.
    for (const item of exchangeDialog.sale.items) {
      if (returned[item.id]) returned[item.id] = Math.min(returned[item.id] ?? 0, returnableQty(item));
    }
    exchange.confirm();
  }

  const wayOf = ({ given, returned, refunded }: Content): Way => {
    if (given.length) {
      return {
        open: ({ exchanging }) => exchanging,
        enter: enterExchange,
        send: confirmExchange,
        isSending: ({ exchange }) => exchange.isConfirming,
      };
    }
    if (refunded || Object.keys(returned).length) {
      return {
        open: ({ returning }) => returning,
        enter: enterReturn,
        send: ({ reverse }) => reverse.handleSubmit(),
        isSending: ({ reverse }) => reverse.isSending,
      };
    }
    return {
      open: ({ recording }) => recording,
      enter: enterRecord,
      send: submitRecord,
      isSending: ({ record }) => record.isSending,
    };
  };

  const isOpen = (way: Way) => phone.screen.sale && way.open(phone.screen.sale).value;

  /** Somebody who has heard nothing finds that it was less. */
  async function correct(act: Act, way: Way) {
    const { content } = act;
    if (!(content.paid || content.refunded) || content.given.length) return;
    act.sent.push(content);
    const half = (amount: number) => Math.ceil(amount * 50) / 100;
    act.content = { ...content, paid: half(content.paid), refunded: half(content.refunded) };
    await way.enter(act);
    await wait(20);
  }

  /** Presses the main button, and gives what the user makes of the answer. */
  async function send(act: Act, way: Way): Promise<Reading> {
    const answer = await press(
      person,
      () => colleague.changeSale(act.sale),
      () => ({
        what: `sends ${act.note} for the sale ${act.sale}: ${JSON.stringify(act.content)}`,
        now: () => figuresOf(readSale(books.saleOf(act.sale)), act.content),
        seen: asSeen(figuresOf(way.open(page()).sale, act.content)),
        look: new RegExp(`/sales/${act.sale}/`),
        press: () => way.send(page(), act),
        isReady: () => !isOpen(way) || !way.isSending(page()),
      }),
    );
    act.isUnsure ||= !answer || UNCLEAR.test(answer.message);
    if (!answer) return 'look first';
    const { message } = answer;
    if (PARTS_CAME.test(message)) return 'look first';
    if (!isOpen(way)) {
      const isFinished = message === 'Sale completed successfully.';
      if (isFinished && books.saleOf(act.sale).status === 'active') fail(`${act.note} did not complete the sale.`);
      return 'done';
    }
    if (UNCLEAR.test(message) && random.chance(0.3)) await correct(act, way);
    if (!message || UNCLEAR.test(message)) return 'try again';
    // What has changed may be what they did themselves.
    if (CHANGED.test(message)) return act.isUnsure ? 'look first' : 'changed';
    if (books.untold(act).length && !act.sent.length) {
      fail(`"${message}" was said of ${act.note}, which was recorded.`);
    }
    return REFUSAL.test(message) ? 'no use' : 'try again';
  }

  /** Tries until it is certain what came of it. */
  async function record(act: Act) {
    const way = wayOf(act.content);
    act.outcome = await carryOut(person, {
      async enter() {
        way.open(page()).onTrue();
        await phone.waitFor(() => isOpen(way), 'a window');
        await way.enter(act);
        // Nobody presses in the very instant in which a page is drawn.
        await wait(20);
      },
      send: () => send(act, way),
      async look() {
        if (isOpen(way)) way.open(page()).onFalse();
        await look(act.sale);
      },
      isThere() {
        const [stands] = books.untold(act);
        // It may have arrived as it was before it was corrected.
        if (stands && act.sent.some((sent) => isSame(sent, stands))) act.content = stands;
        return stands !== undefined;
      },
    });
    note(`${act.outcome}: ${act.note}`);
  }

  /** What there is to do for a sale, as its page shows it. */
  function choose(): Content | undefined {
    const { sale, recordDialog } = page();
    const { amountDue, items } = recordDialog;
    const reserved = items.map(({ id, reserved_qty }) => [id, random.between(1, reserved_qty)] as const);
    const returnable = sale.items.filter(returnableQty);
    const [line] = returnable.length ? [random.pick(returnable)] : [];
    const isOpen = sale.status === 'active' || sale.status === 'partial_reversed';
    const money = random.chance(0.5) ? amountDue : Math.ceil(amountDue * 50) / 100;
    const some: Content[] = [];
    if (isOpen && amountDue) some.push({ ...NOTHING, paid: money });
    if (isOpen && reserved.length) some.push({ ...NOTHING, handed: Object.fromEntries(reserved) });
    if (isOpen && amountDue && reserved.length) {
      some.push({ ...NOTHING, paid: money, handed: Object.fromEntries(reserved) });
    }
    // From then on nothing more is handed over or paid.
    if (line && sale.status !== 'reversed' && (!some.length || random.chance(0.4))) {
      const returned = { [line.id]: random.between(1, returnableQty(line)) };
      const refunded = random.chance(0.5) ? Math.min(line.price, sale.amount_paid - sale.amount_refunded) : 0;
      some.push({ ...NOTHING, returned, refunded: Math.floor(refunded * 100) / 100 });
      // The same for the same would go out at its old price, by which the books know another deal.
      const others = variants.filter((variant) => variant !== line.variant);
      some.push({ ...NOTHING, returned, given: [{ variant: random.pick(others), quantity: 1, price: 100 }] });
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
      const act: Act = { sale: id, note: `${sign}${lastNote}`, content, sent: [], outcome: 'open' };
      books.acts.push(act);
      await record(act);
      // The same once more, on purpose.
      if (act.outcome === 'done' && random.chance(0.3)) {
        await look(id);
        const again: Act = { ...act, content: structuredClone(act.content), sent: [], outcome: 'open' };
        books.acts.push(again);
        await record(again);
      }
    }
    await phone.leave();
  };
}
