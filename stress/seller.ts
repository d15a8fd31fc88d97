import type { OfflineCart } from '@/records/cart';
import type { Random } from '../dev-backend/core/random';
import type { Books, Deal, DealLine } from './books';
import { wait } from './clock';
import type { Phone } from './phone';

const cents = (amount: number) => Math.round(amount * 100) / 100;

interface Seller {
  phone: Phone;
  random: Random;
  books: Books;
  variants: readonly number[];
  /** Prices from here on are this seller's own. */
  firstPrice: number;
}

type Answer = 'sold' | 'told' | 'restarted';

/** Somebody who sells, and does what the app says. */
export function createSeller({ phone, random, books, variants, firstPrice }: Seller) {
  const diary: string[] = [];
  const carts = new Map<string, Deal>();
  let lastPrice = firstPrice;
  let last: Deal | undefined;
  const till = () => phone.screen.till;
  const note = (entry: string) => diary.push(`${new Date().toISOString().slice(11, 23)} ${entry}`);
  const fail = (message: string): never => {
    throw new Error(message);
  };

  const newLine = (variant: number): DealLine => {
    lastPrice = cents(lastPrice + 0.01);
    return { variant, quantity: random.between(1, 4), price: lastPrice };
  };

  function newDeal(lines: DealLine[]): Deal {
    const deal: Deal = { lines, tries: 0, outcome: 'open' };
    books.deals.push(deal);
    return deal;
  }

  const keptLines = ({ items }: OfflineCart) =>
    items.map(({ variant_id, quantity, price }) => ({ variant: variant_id, quantity, price }));

  async function restart(except?: string) {
    note('restarts the app');
    phone.close();
    await wait(random.between(100, 3000));
    phone.start();
    await phone.waitFor(() => till()?.areCartsRead, 'the carts');
    for (const [id, { lines }] of carts) {
      if (id === except) continue;
      const cart = till().carts.find((stored) => stored.id === id);
      if (!cart) fail(`The cart ${id} did not survive a restart.`);
      else if (JSON.stringify(keptLines(cart)) !== JSON.stringify(lines)) fail(`The cart ${id} came back otherwise.`);
    }
  }

  /** Presses the last button of the checkout and waits for what comes of it. */
  async function press(deal: Deal, isSold: () => unknown, cartId?: string): Promise<Answer> {
    const { checkout } = phone.screen;
    const read = phone.told.length;
    const patience = random.chance(0.15) ? Date.now() + random.between(10, 2500) : undefined;
    phone.setAnother(deal.tries === 0);
    deal.tries += 1;
    note(`presses "sell" for ${JSON.stringify(deal.lines)}`);
    checkout?.goOn();
    if (random.chance(0.3)) checkout?.goOn();
    await phone.waitFor(() => isSold() || phone.told.length > read, 'an answer', patience);
    if (isSold()) return 'sold';
    if (phone.told.length > read) return 'told';
    await restart(cartId);
    return 'restarted';
  }

  /** What the last message means for the deal. Whoever hears of a failure can rely on it. */
  function heed(deal: Deal): 'again' | 'give up' | 'look' {
    const message = phone.told.at(-1) ?? '';
    note(`reads "${message}"`);
    if (/may or may not/.test(message)) return 'again';
    if (books.isBooked(deal)) fail(`"${message}" was said of a sale that was made.`);
    if (/^Inventory changed/.test(message)) return 'look';
    return /^Only \d+ /.test(message) ? 'give up' : 'again';
  }

  async function openPayment(deal: Deal, total: number) {
    await phone.waitFor(() => phone.screen.checkout?.step, 'the checkout');
    const { checkout } = phone.screen;
    if (checkout?.step === 'confirmation') return;
    deal.paid ??= random.chance(0.2) ? cents(total / 2) : total;
    if (deal.paid !== total) {
      checkout?.chooseStatus('partial');
      await phone.waitFor(() => phone.screen.checkout?.status === 'partial', 'the choice');
      phone.screen.checkout?.typeAmount(String(deal.paid));
      await phone.waitFor(() => phone.screen.checkout?.received === deal.paid, 'the amount');
    }
    phone.screen.checkout?.goOn();
    await phone.waitFor(() => phone.screen.checkout?.step === 'confirmation', 'the payment');
  }

  /** Takes goods from the list. Gives false when there are too few. */
  async function take({ variant: id, quantity, price }: DealLine): Promise<boolean> {
    for (;;) {
      const variant = await till()
        .readVariant(id)
        .catch(() => undefined);
      if (variant) {
        till().setGoods({ variant, quantity, price });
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
    const isRepeat = last && random.chance(0.3);
    const deal = newDeal(isRepeat && last ? last.lines : [newLine(random.pick(variants))]);
    last = deal;
    const [line] = deal.lines as [DealLine];
    for (;;) {
      if (!(await take(line))) {
        // What an unanswered sale took is missing now: its seller looks into the list of sales.
        close(deal, books.isBooked(deal) ? 'sold' : 'not sold');
        return;
      }
      till().flow.start('sale');
      await openPayment(deal, cents(line.price * line.quantity));
      for (;;) {
        const answer = await press(deal, () => till().flow.created);
        if (answer === 'sold') {
          till().flow.forgetCreated();
          await phone.waitFor(() => !till().flow.created, 'the till');
          return close(deal, 'sold');
        }
        if (answer === 'restarted') break;
        if (heed(deal) === 'give up') {
          till().flow.dialogOf('sale').onFalse();
          return close(deal, 'not sold');
        }
        await wait(random.between(200, 5000));
      }
    }
  }

  async function fillCart() {
    const lines: DealLine[] = [];
    let id: string | undefined;
    for (const variant of variants.filter(() => random.chance(0.6))) {
      const line = newLine(variant);
      if (!(await take(line))) continue;
      const known = new Set(till().carts.map((cart) => cart.id));
      till().flow.start('cart');
      await phone.waitFor(() => till().flow.dialogOf('cart').value, 'the choice of a cart');
      const pick = id ? { cartId: id } : { forceNew: true, orderRef: `C-${line.price}` };
      await till().flow.putInCart(pick);
      await phone.waitFor(
        () => till().carts.some(({ items }) => items.some(({ price }) => price === line.price)),
        'the cart',
      );
      id ??= till().carts.find((cart) => !known.has(cart.id))?.id;
      lines.push(line);
    }
    if (!id) return;
    note(`fills the cart ${id} with ${JSON.stringify(lines)}`);
    carts.set(id, newDeal(lines));
  }

  async function sellCart() {
    const [id, deal] = random.pick([...carts]) ?? [];
    if (!id || !deal) return;
    const stored = () => till().carts.find((cart) => cart.id === id);
    const end = (outcome: Deal['outcome']) => {
      carts.delete(id);
      close(deal, outcome);
    };
    for (;;) {
      const cart = stored();
      // It goes when it was sold, and the app was closed before it could say so.
      if (!cart) return end('sold');
      deal.lines = keptLines(cart).filter(({ quantity }) => quantity > 0);
      if (!deal.lines.length) {
        await till().deleteCart({ id });
        deal.lines = keptLines(cart);
        return end('not sold');
      }
      till().setCartId(id);
      till().cartCheckout.onTrue();
      await openPayment(deal, cart.total_price);
      const answer = await press(deal, () => till().cartSale.created, id);
      if (answer === 'restarted') continue;
      if (answer === 'sold') {
        till().cartSale.forgetCreated();
        await phone.waitFor(() => !till().cartSale.created, 'the till');
        return end('sold');
      }
      if (heed(deal) !== 'again') {
        till().cartCheckout.onFalse();
        deal.paid = undefined;
        await wait(100);
      }
      await wait(random.between(200, 5000));
    }
  }

  async function receiveGoods() {
    const variant = random.pick(variants);
    const quantity = random.between(1, 6);
    await take({ variant, quantity: 1, price: 1 });
    const data = { batch_number: '', quantity, cost_price: 5, reason_code: 'restocked' as const, note: '' };
    for (;;) {
      const isDone = await till()
        .addStock({ variantId: variant, data })
        .then(
          () => true,
          () => false,
        );
      if (isDone) break;
      await wait(random.between(200, 3000));
    }
    note(`receives ${quantity} of ${variant}`);
    books.receive(variant, quantity);
  }

  return {
    diary,
    async work(customers: number) {
      phone.start();
      await phone.waitFor(() => till()?.areCartsRead, 'the carts');
      for (let count = 0; count < customers; count++) {
        await random.pick([sellNow, sellNow, sellNow, fillCart, fillCart, sellCart, receiveGoods])();
        await wait(random.between(300, 20_000));
        if (random.chance(0.05)) await restart();
      }
      while (carts.size) await sellCart();
      phone.close();
    },
  };
}
