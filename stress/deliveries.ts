import type { PurchaseOrderLine } from '@/records/purchase-order';
import { isToReceive, quantityEntered, quantityToReceive, remainingOf } from '@/suppliers/order/order-lines';
import { wait } from './clock';
import { type Person, press } from './person';
import { UNCLEAR } from './unclear';

/** What is received of which line. */
type Units = (readonly [line: number, quantity: number])[];

const RECEIVED = /^(Stock updated from this purchase order|Booked once)/;

/** Somebody who unpacks what a supplier has sent, while a colleague does the same. */
export function createReceiver(person: Person) {
  const { phone, random, books, colleague, fail } = person;
  /** Units of each line that this person knows to have received. */
  const known = new Map<number, number>();
  /** Orders of which something that they sent got no answer. */
  const unclear = new Set<number>();
  const booked = (line: number) => books.receivedBy(phone.person, line);

  const page = () => phone.screen.order ?? fail('The order is not on the screen.');
  const lines = () => page().query.data?.items ?? [];
  const open = () => lines().filter(isToReceive);
  /** What may have been booked of a line, though no answer came. */
  const isUnanswered = ({ id }: PurchaseOrderLine) => page().unanswered.some(({ item_id }) => item_id === id);
  /** What the page says of these is all that there is to know. */
  const settled = () => lines().filter((line) => !isUnanswered(line));
  const quantityOf = (line: PurchaseOrderLine) =>
    (isUnanswered(line) ? quantityEntered : quantityToReceive)(line, page().typedFor(line.id));

  /** Until the buttons can be pressed. */
  async function ready() {
    while (page().isBusy || !page().query.data) {
      if (page().isLost || page().query.isError) await page().query.refetch();
      await wait(100);
    }
  }

  /** The order as the backend has it now, from which this person learns what came of their last tries. */
  async function look(id: number) {
    phone.screen.till.open('order', id);
    await phone.waitFor(() => phone.screen.order, 'the page of an order');
    while (!(await page().query.refetch()).isSuccess) await wait(random.between(500, 5000));
    await ready();
  }

  /** Nobody has to be told of what stands there as received. */
  function learn(some: PurchaseOrderLine[]) {
    for (const { id } of some) known.set(id, booked(id));
  }

  function check(some: PurchaseOrderLine[]) {
    for (const { id, title } of some) {
      const [told, there] = [known.get(id) ?? 0, booked(id)];
      if (told !== there)
        fail(`The ${phone.person} was told of ${told} received of ${title}, and ${there} were booked.`);
    }
  }

  /** Enters what is there of each line, nothing for some of them. */
  async function count() {
    for (const line of open()) page().type(line.id, String(random.between(0, remainingOf(line))));
    await wait(20);
  }

  /** Empties the boxes, which means all that is still to come. */
  async function enterAll() {
    for (const line of open()) page().type(line.id, '');
    await wait(20);
  }

  /** What got no answer was mistyped: whatever of it has come stands on the page then. */
  async function correct() {
    page().take('correct');
    await wait(10);
    await ready();
    if (page().unanswered.length) return;
    learn(lines());
    await count();
  }

  /** Whoever reads that it was received relies on it. */
  function believe(units: Units) {
    for (const [line, quantity] of units) known.set(line, (known.get(line) ?? 0) + quantity);
  }

  /** How many have come of each line, as its user knows them from the page. */
  function sightOf(some: PurchaseOrderLine[]) {
    // What got no answer goes out again under its key, however many have come by now.
    const fresh = some.filter((line) => !isUnanswered(line));
    return {
      now: () => Object.fromEntries(fresh.map(({ id }) => [id, books.receivedOf(id)])),
      seen: Object.fromEntries(fresh.map(({ id, quantity_received }) => [id, [quantity_received]])),
    };
  }

  /** Presses "Receive remaining stock" until it is certain what came of it. */
  async function receive(id: number) {
    phone.setRepeat();
    for (;;) {
      await ready();
      const some = open().filter((line) => quantityOf(line) > 0);
      if (!some.length) return;
      const units: Units = some.map((line) => [line.id, quantityOf(line)]);
      const tried = page().unanswered.map(({ item_id }) => item_id);
      // What others have received meanwhile they look at before they go on.
      const isThere = () => some.every((line) => books.receivedOf(line.id) === line.quantity_received);
      phone.setAnother(!unclear.has(id), { isThere });
      const answer = await press(
        person,
        () => colleague.unpack(id),
        () => ({
          what: `receives ${JSON.stringify(units)} of the order ${id}`,
          ...sightOf(some),
          look: new RegExp(`/purchase-orders/${id}/`),
          press: () => page().take('receive'),
          isReady: () => !page().isBusy,
        }),
      );
      if (!answer || UNCLEAR.test(answer.message)) unclear.add(id);
      else if (RECEIVED.test(answer.message)) unclear.delete(id);
      if (!answer) {
        // Something may still be on its way.
        await wait(60_000);
        await look(id);
        return learn(settled());
      }

      if (/^Booked once|One of these is yours/.test(answer.message)) {
        // Some of it may have counted before, which the page tells. More than was sent never does.
        for (const [line, quantity] of units) {
          if (booked(line) - (known.get(line) ?? 0) > quantity) fail(`Too many of line ${line} were booked.`);
        }
        return learn(settled());
      }
      if (RECEIVED.test(answer.message)) {
        believe(units);
        return check(some);
      }
      await ready();
      // What an earlier try has received after all stands on the page by now.
      learn(lines().filter((line) => tried.includes(line.id) && !isUnanswered(line)));
      check(open().filter((line) => !isUnanswered(line)));
      await wait(random.between(200, 5000));
      if (page().unanswered.length) await (random.chance(0.2) ? correct() : undefined);
      else if (random.chance(0.2)) await count();
    }
  }

  async function unpack(id: number, isAll = random.chance(0.2)) {
    await look(id);
    learn(settled());
    await (isAll ? enterAll() : count());
    await receive(id);
  }

  async function leave() {
    phone.screen.till.open();
    await phone.waitFor(() => !phone.screen.order, 'the till');
  }

  return {
    async receiveDelivery() {
      await unpack(random.pick(books.orders));
      await leave();
    },
    /** Whatever happened, all that was ordered can still be received until the order is completed. */
    async finishDeliveries() {
      for (const id of books.orders) {
        do await unpack(id, true);
        while (open().length);
        while (page().query.data?.status !== 'completed') {
          await ready();
          page().take('completed');
          await wait(1000);
          await ready();
        }
        await leave();
      }
    },
  };
}
