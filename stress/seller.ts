/*
 * Plays a seller at the till of one phone: sells single goods, fills carts and sells them, and
 * checks what the app says against the shared books. A sale runs from choosing goods through
 * buyer, payment and delivery to the last button; the answer to that press decides whether the
 * deal is closed, pressed again or begun anew after a restart. The closures share the diary, the
 * open carts and the running price. A deal enters the books before anything is sent, so that an
 * unanswered sale can be looked up there later.
 */
import type { Checkout } from '@/pos/checkout/use-checkout';
import type { SaleDraftItem } from '@/pos/sale/sale-draft';
import type { SaleAction } from '@/pos/variant-sale/use-sale-flow';
import type { OfflineCart } from '@/records/cart';
import type { Customer } from '@/records/customer';
import { cents, sum } from '../dev-backend/core/money';
import { createAfterSales } from './after-sales';
import type { Deal, DealLine } from './books';
import { createClerk } from './clerk';
import { wait } from './clock';
import { createReceiver } from './deliveries';
import { createEditor } from './editor';
import type { Person } from './person';
import { createStockKeeper } from './stock-keeper';
import { UNCLEAR } from './unclear';

/**
 * Note, fail and restart are left out because they are made here and put in again when the person
 * is assembled for the helpers.
 */
interface Seller extends Omit<Person, 'note' | 'fail' | 'restart'> {
  /** Prices from here on are this seller's own. */
  firstPrice: number;
}

/**
 * How a press ended: the sale shows as made, a message had to be closed, or patience ran out and
 * the app was started anew, which leaves open whether it was sold.
 */
type Answer = 'sold' | 'told' | 'restarted';

/** Asked before a cart is sold that was changed after its sale got no answer. */
const MAY_BE_SOLD = /^It was sent to be sold/;

/** Somebody who sells, and does what the app says. */
export function createSeller({ phone, random, books, colleague, variants, firstPrice, sign }: Seller) {
  const diary: string[] = [];
  // Deals of the carts that are still to be sold, by cart id. Every restart compares them with
  // what the app has stored, so a deal has to leave this map when its cart ends.
  const carts = new Map<string, Deal>();
  // Goes up by a cent with each new line, so a price tells the lines of this seller apart: after
  // 100 come 100.01 and 100.02. Finding a line in a cart relies on it.
  let lastPrice = firstPrice;
  let last: Deal | undefined;
  // Asked anew at each use, because a restart replaces the app and with it the screen.
  const till = () => phone.screen.till;
  const { id: storeId, settings } = phone.store;
  // Keeps the time of day out of the ISO text, such as "09:15:02.123".
  const note = (entry: string) => diary.push(`${new Date().toISOString().slice(11, 23)} ${entry}`);
  const fail = (message: string): never => {
    throw new Error(message);
  };

  const newLine = (variant: number): DealLine => {
    lastPrice = cents(lastPrice + 0.01);
    return { variant, quantity: random.between(1, 4), price: lastPrice };
  };

  // The outcome stays "open" until the deal is closed, and no tries yet means that the first press
  // is for a new sale.
  function newDeal(lines: DealLine[], buyer?: string): Deal {
    const deal: Deal = { lines, buyer, tries: 0, isForLater: random.chance(0.4), outcome: 'open' };
    books.deals.push(deal);
    return deal;
  }

  // The names stand in the same order as in a new line, since both are compared as JSON text;
  // another order would look like a changed cart.
  const keptLines = ({ items }: OfflineCart) =>
    items.map(({ variant_id, quantity, price }) => ({ variant: variant_id, quantity, price }));

  // Starts the app again, in about a third of the cases by a new sign-in, and then checks that
  // each open cart came back with the same lines.
  async function restart(except?: string) {
    if (random.chance(0.3)) {
      note('signs out and in again');
      await phone.signInAnew();
    } else {
      note('restarts the app');
      phone.close();
      await wait(random.between(100, 3000));
      phone.start();
    }
    // Before the stored carts are read, each of them would seem to be lost.
    await phone.waitFor(() => till()?.areCartsRead, 'the carts');
    for (const [id, { lines }] of carts) {
      // The cart whose sale has just got no answer may rightly be gone, so it isn't checked.
      if (id === except) continue;
      const cart = till().carts.find((stored) => stored.id === id);
      if (!cart) fail(`The cart ${id} did not survive a restart.`);
      else if (JSON.stringify(keptLines(cart)) !== JSON.stringify(lines)) fail(`The cart ${id} came back otherwise.`);
    }
  }

  /** Presses the last button of the checkout and waits for what comes of it. */
  async function press(deal: Deal, isSold: () => unknown, cartId?: string, isAnother = !deal.tries): Promise<Answer> {
    const { variant } = random.pick(deal.lines);
    await colleague.meddle(() =>
      random.chance(0.5) ? colleague.changeStock(variant) : colleague.changeRecord('variants', variant),
    );
    const { checkout } = phone.screen;
    // Counted before the press, so that messages from earlier presses are not taken for its
    // answer.
    const read = phone.told.length;
    // Mostly there is no limit, and then an answer that stays away makes the wait throw. With a
    // limit the wait ends quietly and leads to a restart.
    const patience = random.chance(0.15) ? Date.now() + random.between(10, 2500) : undefined;
    phone.setAnother(isAnother, { isToo: true });
    // Counts a press that gets no answer too: the next one is then for the same sale, unless the
    // caller says otherwise.
    deal.tries += 1;
    note(`presses "sell" for ${JSON.stringify(deal.lines)}`);
    checkout?.goOn();
    if (random.chance(0.3)) checkout?.goOn();
    // How it stands is said before it is called sold.
    const isTold = () => phone.told.slice(read).some((message) => !/^It stands like this now/.test(message));
    await phone.waitFor(() => isSold() || isTold(), 'an answer', patience);
    // A sale that was made counts before any message that came with it.
    if (isSold()) return 'sold';
    if (isTold()) return 'told';
    await restart(cartId);
    return 'restarted';
  }

  /** What the last message means for the deal. Whoever hears of a failure can rely on it. */
  function heed(deal: Deal): 'again' | 'give up' | 'look' {
    const message = phone.told.at(-1) ?? '';
    note(`reads "${message}"`);
    // Has to come before the look into the books: an unclear message may rightly be followed by a
    // booked sale, any other one may not.
    if (UNCLEAR.test(message)) return 'again';
    if (books.isBooked(deal)) fail(`"${message}" was said of a sale that was made.`);
    if (/^Inventory changed/.test(message)) return 'look';
    // With the tries back at zero, the next press of a sale without a cart is meant as another
    // one.
    if (/If yours is missing, it is another one\.$/.test(message)) deal.tries = 0;
    return /^Only \d+ /.test(message) ? 'give up' : 'again';
  }

  /** Somebody new, somebody known, or nobody in particular. */
  function newBuyer(known = [...books.customers]): string | undefined {
    if (!settings.customer_tracking_enabled || random.chance(0.3)) return undefined;
    // A new name is made from the number of deals so far: the sign "A" and 12 deals give "A12
    // Buyer".
    return known.length && random.chance(0.5) ? random.pick(known) : `${sign}${books.deals.length} Buyer`;
  }

  async function findCustomer(first_name: string): Promise<Customer> {
    const draft = { store: storeId, first_name, last_name: '', phone: '', email: '', address: '' };
    // Trying again after a failure means the same customer, who is recognised by the first name in
    // what the app shows.
    phone.setAnother(false, { isToo: true, isThere: (shown) => shown.includes(first_name) });
    for (;;) {
      const saved = books.customers.has(first_name)
        ? (await till().customers.refetch()).data?.find((customer) => customer.first_name === first_name)
        : await phone.screen.newCustomer?.(draft).catch(() => undefined);
      if (saved) {
        books.customers.add(first_name);
        return saved;
      }
      await wait(random.between(200, 5000));
    }
  }

  /** Says who is buying, where the store wants to know. */
  async function start(action: SaleAction, buyer?: string) {
    till().flow.start(action);
    // Either the dialog opens at once or the app asks for the customer first; both count as the
    // next step.
    await phone.waitFor(() => till().flow.dialogOf(action).value || phone.screen.newCustomer, 'the next step');
    if (!phone.screen.newCustomer) return;
    till().flow.goOnWith(buyer ? await findCustomer(buyer) : undefined);
    await phone.waitFor(() => till().flow.dialogOf(action).value, 'the next step');
  }

  /** What the buyer takes along: all that is there, or nothing yet. */
  async function chooseDelivery(deal: Deal) {
    const shown = () => phone.screen.checkout as Checkout;
    if (deal.isForLater) {
      shown().setDelivery('not_delivered');
      await phone.waitFor(() => shown().delivery === 'not_delivered', 'the delivery');
    }
    // Where only a part is there, each line is set to what is available, one after the other, and
    // each change is awaited before the next.
    if (shown().delivery === 'partial') {
      for (const { vid, available_qty } of shown().lines) {
        const line = () => shown().lines.find((one) => one.vid === vid) as SaleDraftItem;
        shown().changeDelivered(line(), available_qty);
        await phone.waitFor(() => line().delivered_qty === available_qty, 'the quantity');
      }
      // Nobody presses in the very instant in which the last of them is drawn.
      await wait(20);
    }
    const there = sum(shown().lines, ({ available_qty }) => available_qty);
    // Kept in the deal as the quantity handed over: available quantities of 2 and 3 give 5, and a
    // delivery for later gives 0.
    deal.handed = shown().delivery === 'not_delivered' ? 0 : there;
  }

  async function openPayment(deal: Deal, total: number) {
    await phone.waitFor(() => phone.screen.checkout?.step, 'the checkout');
    const { checkout } = phone.screen;
    // Payment and delivery were settled on an earlier way through this checkout.
    if (checkout?.step === 'confirmation') return;
    // An amount once agreed stays for later tries. Whoever wants a new choice has to clear it
    // first.
    deal.paid ??= random.chance(0.5) ? cents(total / 2) : total;
    if (deal.paid !== total) {
      checkout?.chooseStatus('partial');
      await phone.waitFor(() => phone.screen.checkout?.status === 'partial', 'the choice');
      phone.screen.checkout?.typeAmount(String(deal.paid));
      await phone.waitFor(() => phone.screen.checkout?.received === deal.paid, 'the amount');
    }
    phone.screen.checkout?.goOn();
    await phone.waitFor(() => phone.screen.checkout?.step === 'confirmation', 'the payment');
    await chooseDelivery(deal);
  }

  /** Takes goods from the list. Gives false when there are too few. */
  async function take({ variant: id, quantity, price }: DealLine): Promise<boolean> {
    for (;;) {
      const variant = await till()
        .readVariant(id)
        .catch(() => undefined);
      if (variant) {
        // With 4 wanted and 1 available, 3 are owed. Where the store allows no backorder nothing
        // is owed, and too few goods end the attempt.
        const owed = settings.backorder_allowed ? Math.max(0, quantity - variant.inventory_stock.available_qty) : 0;
        till().setGoods({ variant, quantity, price, owed });
        // Compares the very object just read, so goods shown from an earlier reading don't count.
        await phone.waitFor(() => till().goods?.variant === variant, 'the goods');
        // Nobody presses in the very instant in which a page is drawn.
        await wait(20);
        return till().allocation.canAddToCart;
      }
      await wait(random.between(500, 3000));
    }
  }

  const close = (deal: Deal, outcome: Deal['outcome']) => {
    note(`${outcome}: ${JSON.stringify(deal.lines)}`);
    deal.outcome = outcome;
  };

  async function sellNow() {
    // A repeat has the same lines, prices and buyer as the last deal but is a deal of its own,
    // which puts the app's questions about a second sale to the test.
    const isRepeat = last && random.chance(0.3);
    const deal =
      isRepeat && last ? newDeal(last.lines, last.buyer) : newDeal([newLine(random.pick(variants))], newBuyer());
    last = deal;
    const [line] = deal.lines as [DealLine];
    // The outer loop begins again with the goods after a restart; the inner one presses again in
    // the checkout that is still open.
    for (;;) {
      if (!(await take(line))) {
        // What an unanswered sale took is missing now: its seller looks into the list of sales.
        close(deal, books.isBooked(deal) ? 'sold' : 'not sold');
        return;
      }
      await start('sale', deal.buyer);
      await openPayment(deal, cents(line.price * line.quantity));
      for (;;) {
        const answer = await press(deal, () => till().flow.made.sale);
        if (answer === 'sold') {
          till().flow.made.onDismiss();
          await phone.waitFor(() => !till().flow.made.sale, 'the till');
          return close(deal, 'sold');
        }
        if (answer === 'restarted') {
          // What it took would be owed now. Something may still be on its way before the list of sales is true.
          if (settings.backorder_allowed) await wait(60_000);
          // With backorders, missing stock would not stop a second sale, so the books have to be
          // asked here.
          if (settings.backorder_allowed && books.isBooked(deal)) return close(deal, 'sold');
          break;
        }
        if (heed(deal) === 'give up') {
          till().flow.dialogOf('sale').onFalse();
          return close(deal, 'not sold');
        }
        // Whoever is told to look reads first.
        await wait(random.between(2000, 5000));
      }
    }
  }

  async function fillCart() {
    const lines: DealLine[] = [];
    // Somebody known may have a cart already, which this one would join.
    const buyer = newBuyer([]);
    let id: string | undefined;
    for (const variant of variants.filter(() => random.chance(0.6))) {
      const line = newLine(variant);
      if (!(await take(line))) continue;
      const known = new Set(till().carts.map((cart) => cart.id));
      await start('cart', buyer);
      // The first line opens a new cart, and those after it go into that same cart.
      const pick = id ? { cartId: id } : { forceNew: true, orderRef: `C-${line.price}` };
      await till().flow.putInCart(pick);
      await phone.waitFor(
        () => till().carts.some(({ items }) => items.some(({ price }) => price === line.price)),
        'the cart',
      );
      // The cart that wasn't there before this line was put in is the new one. Later lines leave
      // the id as it is.
      id ??= till().carts.find((cart) => !known.has(cart.id))?.id;
      lines.push(line);
    }
    if (!id) return;
    note(`fills the cart ${id} with ${JSON.stringify(lines)}`);
    carts.set(id, newDeal(lines, buyer));
  }

  async function sellCart() {
    const [id, deal] = random.pick([...carts]) ?? [];
    if (!id || !deal) return;
    const stored = () => till().carts.find((cart) => cart.id === id);
    const end = (outcome: Deal['outcome']) => {
      carts.delete(id);
      close(deal, outcome);
    };
    /** As the cart was sent the last time. */
    let sent: Partial<Deal> = {};
    // True once the books have shown that the earlier sending made no sale; the next press then
    // means another one.
    let isNotSold = false;
    for (;;) {
      const cart = stored();
      // It goes when it was sold, and the app was closed before it could say so.
      if (!cart) return end('sold');
      const left = keptLines(cart).filter(({ quantity }) => quantity > 0);
      // What was agreed to be paid was meant for all of it.
      if (JSON.stringify(left) !== JSON.stringify(deal.lines)) deal.paid = undefined;
      deal.lines = left;
      if (!deal.lines.length) {
        await till().deleteCart({ id });
        // Puts the emptied lines back, so that the diary shows what the cart held at its end.
        deal.lines = keptLines(cart);
        return end('not sold');
      }
      till().setCartId(id);
      till().cartCheckout.onTrue();
      await openPayment(deal, cart.total_price);
      // Held back until the answer is known: if the app says that an earlier sending may have been
      // sold, this one must not replace it.
      const { lines, paid, handed } = deal;
      const answer = await press(deal, () => till().cartSale.made.sale, id, isNotSold);
      if (answer === 'told' && MAY_BE_SOLD.test(phone.told.at(-1) ?? '')) {
        // Something may still be on its way before the list of sales is true.
        await wait(60_000);
        isNotSold = !books.isBooked(deal);
        if (isNotSold) continue;
        await till().deleteCart({ id });
        // The books hold the sale as it was sent earlier, so the deal takes back those lines, that
        // payment and that handed quantity.
        Object.assign(deal, sent);
        return end('sold');
      }
      sent = { lines, paid, handed };
      isNotSold = false;
      if (answer === 'restarted') continue;
      if (answer === 'sold') {
        till().cartSale.made.onDismiss();
        await phone.waitFor(() => !till().cartSale.made.sale, 'the till');
        return end('sold');
      }
      // Whoever thinks about the payment once more begins it anew.
      if (heed(deal) !== 'again' || random.chance(0.3)) {
        till().cartCheckout.onFalse();
        deal.paid = undefined;
        await wait(100);
      }
      await wait(random.between(200, 5000));
    }
  }

  const person: Person = { phone, random, books, colleague, variants, sign, note, fail, restart };
  const visitSale = createAfterSales(person);
  const keepStock = createStockKeeper(person);
  const edit = createEditor(person);
  const { spend, decide } = createClerk(person);
  const { receiveDelivery, finishDeliveries } = createReceiver(person);
  // Repeats a task in the list, so that a random pick weighs it: selling at once has 3 of 22
  // places, selling a cart has 1.
  const often = (task: () => Promise<void>, times: number) => Array.from({ length: times }, () => task);
  const tasks = [
    ...often(sellNow, 3),
    ...often(fillCart, 2),
    sellCart,
    ...often(visitSale, 4),
    ...often(keepStock, 2),
    ...often(receiveDelivery, 2),
    ...often(edit, 3),
    ...often(spend, 2),
    ...often(decide, 3),
  ];

  return {
    diary,
    async work(customers: number) {
      phone.start();
      await phone.waitFor(() => till()?.areCartsRead, 'the carts');
      for (let count = 0; count < customers; count++) {
        await random.pick(tasks)();
        await wait(random.between(300, 20_000));
        // Here no cart is left out of the check, since no sale is waiting for its answer.
        if (random.chance(0.05)) await restart();
      }
      // Each round ends one cart and takes it out of the map, so this stops when none is left. The
      // app has to stay open for it and for the deliveries.
      while (carts.size) await sellCart();
      await finishDeliveries();
      phone.close();
    },
  };
}
