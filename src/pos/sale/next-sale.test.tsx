/*
 * Plays through what a phone does when a sale got no answer and the same goods are then sold again
 * from a cart or from the page of the piece. Each test begins with open, which puts equal carts on
 * the phone and loses the request or the reply of the first sale. From there it sells anew,
 * answers the question that comes up, and counts with made() what the backend really holds.
 * Faults, the mocked clock and changes to stored notes have to be in place before the step they
 * are meant for. The clock and the last known sale outlive a test, so they are reset after each.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { changeStorage } from '@/core/storage/storage';
import type { Customer } from '@/records/customer';
import { lastKnownSale } from '@/sales/read-sale';
import { lineOf } from '@/testing/cart-line';
import { createBackend, openApp } from '@/testing/open-page';
import { saleForm, saleLine } from '../../../dev-backend/sales/testing';
import { multipart, signedIn } from '../../../dev-backend/testing';
import { addToOfflineCart } from '../carts/offline-carts';

const STORE = 101;
const DRESS = 30_001;
const TOTE = 30_008;
const OBINNA = { id: 15_001, first_name: 'Obinna', full_name: 'Obinna Eze' } as Customer;

// Date.now is mocked in several tests, and lastKnownSale is one object for the whole module. Left
// as they are, both would reach into the next test.
afterEach(() => {
  jest.restoreAllMocks();
  // Some of these tests sell in hours to come.
  lastKnownSale.at = 0;
});

/** A phone whose cart A was sold without an answer. The others hold the same. */
async function open(drop: 'reply' | 'request' = 'reply', isAheadBy = 0) {
  // The backend's clock reads Date.now as well, so a mock moves both clocks and keeps the distance
  // between them. With isAheadBy at 300,000 the backend stays five minutes behind the phone.
  const backend = createBackend({ clock: () => Date.now() - isAheadBy });
  const app = await openApp('/org/cart', { as: 'cashier', backend });
  await app.see('Cart Is Empty');
  const { price } = backend.data.variants.get(DRESS) ?? {};
  const line = lineOf(DRESS, 2, { price: price?.initial, total_price: 2 * (price?.initial ?? 0) });
  // All three hold the same line, yet the tests need them apart: cart A is sold first, cart B is
  // its equal, and the one without a title goes by its customer, as in "Sell Obinna Eze".
  for (const [order_ref, customer] of [['cart A'], ['cart B'], ['', OBINNA]] as const) {
    await addToOfflineCart(STORE, [line], { force_new: true, order_ref, customer });
  }
  await app.restart();
  // Counted before the first sale, so that made() can leave out what the backend held from the
  // start.
  const before = backend.data.sales.all().length;

  async function checkOut() {
    await app.press('Continue');
    await app.press('Complete Sale');
  }
  async function sell(cart: string) {
    await app.press(`Sell ${cart}`);
    await app.press('Confirm sale');
    await checkOut();
  }
  // With 'request' the sale is lost on its way and none is made; with 'reply' it is made and just
  // the answer is lost. The phone shows the same message for both. One checkout uses up both
  // drops, so the next sale gets through unless a test sets new faults.
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop, times: 2 }]);
  await sell('cart A');
  await app.see(/may or may not have been made/);
  await app.press('OK');
  return {
    ...app,
    checkOut,
    sell,
    // Takes the sales after the first `before` ones, which counts on new ones being listed last.
    // Reading it also fails the test if the backend has noted mistakes.
    made() {
      expect(backend.findMistakes()).toEqual([]);
      return backend.data.sales.all().slice(before);
    },
  };
}
type App = Awaited<ReturnType<typeof open>>;

/**
 * Goes past the carts. The default of two units equals what the carts hold, so that the phone has
 * to ask whether this is the same sale; with 1 or 3 units it is a different one.
 */
async function sellFromItsPage({ press, checkOut }: App, units = 2) {
  router.navigate(`/org/pos/${DRESS}?qty=${units}`);
  await press('Sell now');
  await press('Skip');
  await checkOut();
}

// Each row sells in its own way, then names the question to expect, the answer to give and the
// number of sales in the end. A 1 means that the answer led back to the first sale, a 2 that a
// second one was made.
test.each<[next: string, sell: (app: App) => Promise<void>, question: string | RegExp, answer: string, sales: number]>([
  [
    'the same cart with one more in it',
    async ({ press, checkOut }) => {
      await press('Close');
      await press('cart A');
      // The cart goes from two units to three, so it is no longer quite what was sent.
      await press('More Quantity of Dress');
      await press('Confirm sale');
      await checkOut();
    },
    'This cart may be sold already',
    'Sell again',
    2,
  ],
  [
    'the same to another customer',
    async ({ press, sell }) => {
      await press('Close');
      await sell('Obinna Eze');
    },
    // Whoever has taken over the phone can put it right, too.
    /^Sale of 2 Dress.*, ₦[\d,]+ \(.*\) may have been done/,
    'Send this too',
    2,
  ],
  [
    'the same from another cart, once the first was deleted',
    async ({ press, sell }) => {
      await press('Close');
      await press('Actions for cart A');
      await press('Delete cart');
      await press('Delete');
      await sell('cart B');
    },
    'Is this another one?',
    'The same one',
    1,
  ],
  [
    'the same from its own page, by the next user of the phone',
    async (app) => {
      await app.press('Close');
      router.navigate('/org/profile');
      // The note of the unanswered sale has to outlive the sign-out, or the manager would sell the
      // same without being asked.
      await app.press('Logout');
      await app.press('Sign Out');
      await app.see('Welcome Back');
      await app.signIn('manager');
      await app.press('Sell');
      await sellFromItsPage(app);
    },
    'Is this another one?',
    'Another one',
    2,
  ],
])('after a sale without an answer: %s', async (_, sellNext, question, answer, sales) => {
  const app = await open();
  await sellNext(app);
  await app.see(question);
  // The question has to come before anything is made: up to here there is just the first sale, and
  // the answer decides about a second.
  expect(app.made()).toHaveLength(1);
  await app.press(answer);
  await app.see('Sale successful');
  expect(app.made()).toHaveLength(sales);
});

/** A colleague reverses the sale that was made. */
async function takeBack({ backend, made }: App) {
  const [{ id = 0, items = [] } = {}] = made();
  const goods = items.map(({ id, quantity }) => {
    const returned = { id, qty: quantity, conditions: ['new'], conditions_qty: { new: quantity }, reason: 'other' };
    return JSON.stringify(returned);
  });
  // The refund is for two units, the number that open sells. After a sale of another quantity this
  // amount would not fit.
  const amount = 2 * (backend.data.variants.get(DRESS)?.price.initial ?? 0);
  const form = multipart({ items: goods, refund: JSON.stringify({ amount, method: 'cash' }) });
  const path = `/stores/${STORE}/sales/${id}/reverse/`;
  const reply = await signedIn(backend, 'owner', 11).call('PATCH', path, form, { 'Idempotency-Key': 'reverse' });
  // If the reversal were refused, the sale would still stand and the tests would look at the wrong
  // case.
  expect(reply).toMatchObject({ status: 200 });
}

test('a sale that a colleague has reversed since is no success when it is tried again', async () => {
  const app = await open();
  const { press, see, made } = app;
  await takeBack(app);
  // The checkout still stands open, so this tries the first sale again and does not enter a new
  // one.
  await press('Complete Sale');
  await see(/reversed since/);
  await press('OK');
  await waitFor(() => expect(screen.queryByText('Complete Sale')).toBeNull());
  expect(screen.queryByText('Sale successful')).toBeNull();
  // A reversed sale stays in the backend's list, so 1 means that trying again has made no second
  // one.
  expect(made()).toHaveLength(1);
});

test('who sells anew what is missing of two sales without an answer sees that the other one is there', async () => {
  const app = await open('request');
  const { backend, press, see, made } = app;
  await press('Close');
  // From here it is the reply that is lost. Cart A's sale never arrived, while the one from the
  // page is made: two tries without an answer, one sale.
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellFromItsPage(app);
  await see('Is this another one?');
  await press('Another one');
  await see(/may or may not have been made/);
  expect(made()).toHaveLength(1);
  await press('OK');
  await press('Close');
  await sellFromItsPage(app);
  const [told] = await see(/There by now/);
  // The sale that is there is the second try's, and its reference lets the seller see which of the
  // two is missing.
  expect(told).toHaveTextContent(new RegExp(made()[0]?.sale_ref ?? '-'));
  await press('Another one');
  await see('Sale successful');
  expect(made()).toHaveLength(2);
});

test('of a piece that many buy, the own sale comes first, however many there are', async () => {
  const app = await open();
  const { backend, press, see, made } = app;
  const [own] = made();
  if (!own) throw new Error('It was not made');
  // The copies must not claim the id of the sale they are taken from.
  const { id: _, ...fields } = own;
  // Makes 59 equal sales, one for each minute after the own one, to push it far down any list that
  // has the latest first.
  for (let minutes = 1; minutes < 60; minutes++) {
    const sold_at = new Date(backend.clock() + minutes * 60_000).toISOString();
    backend.data.sales.insert({ ...fields, sale_ref: `SALE-LATER-${minutes}`, sold_at });
  }
  await press('Close');
  await sellFromItsPage(app);
  const [told] = await see(/There by now/);
  // The comma keeps SALE-LATER-1 from matching SALE-LATER-10, and the s flag lets the dots run
  // across line breaks.
  expect(told).toHaveTextContent(new RegExp(`else’s:\\s+${own.sale_ref}, .*SALE-LATER-1,.*SALE-LATER-59`, 's'));
});

test('of two sales without an answer none is sent again as the same one, and the missing one is another one', async () => {
  const app = await open('request');
  const { backend, press, see, made } = app;
  await press('Close');
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellFromItsPage(app);
  await press('Another one');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  // The list of sales is lost just once. Without it the phone can't tell which of the two tries
  // was made, so it must not send "The same one"; on the next try the list comes through and the
  // question can name the sale.
  backend.setFaults([{ method: 'GET', path: '/stores/*/sales-list/', drop: 'request', times: 1 }]);
  await sellFromItsPage(app);
  await press('The same one');
  await see(/^This was not sent: one like it may be there already/);
  await press('OK');
  expect(made()).toHaveLength(1);
  await press('Complete Sale');
  await see(/There by now/);
  await press('Another one');
  await see('Sale successful');
  expect(made()).toHaveLength(2);
});

test('a sale that a colleague has taken back since is not told as there to whoever enters it anew', async () => {
  const app = await open();
  const { press, see } = app;
  await takeBack(app);
  await press('Close');
  await sellFromItsPage(app);
  const [told] = await see(/The same was sent before/);
  // The earlier try is still mentioned, as it was sent, but a reversed sale must not pass for one
  // that is there.
  expect(told).not.toHaveTextContent(/There by now/);
});

test('who enters a sale anew sees that it is there, though it was tried again since it was made', async () => {
  const app = await open();
  const { backend, press, see, made } = app;
  // The real function is kept first: a mock that called Date.now itself would never come to an
  // end.
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 5 * 60_000);
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  // Repeats the first sale five minutes later, so the last try is now younger than the sale it
  // made. Looking just for sales since the last try would miss it.
  await press('Complete Sale');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  await sellFromItsPage(app);
  await see('Is this another one?');
  expect(made()).toHaveLength(1);
  const [told] = await see(/The same was sent before/);
  expect(told).toHaveTextContent(new RegExp(`else’s:\\s+${made()[0]?.sale_ref}, `));
});

test('a sale that is there is not told as missing by a phone whose clock is ahead', async () => {
  const app = await open('reply', 5 * 60_000);
  const { backend, press, see, made } = app;
  const [own] = made();
  if (!own) throw new Error('It was not made');
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 10 * 60_000);
  // A colleague sells the same some minutes later.
  const { id: _, ...fields } = own;
  // Say the phone tried at 12:00 by its own clock. The backend had 11:55 then, and has 12:05 now
  // that the phone shows 12:10. Measured by the phone's clock, the own sale would seem older than
  // its try and just the colleague's would be found.
  const later = new Date(backend.clock()).toISOString();
  backend.data.sales.insert({ ...fields, sale_ref: 'SALE-LATER', sold_at: later });
  await press('Close');
  await sellFromItsPage(app);
  const [told] = await see(/The same was sent before/);
  expect(told).toHaveTextContent(/SALE-LATER/);
  expect(told).toHaveTextContent(new RegExp(own.sale_ref));
});

test('a cart that was sent again just now is asked about, also when another one like it was sold hours ago', async () => {
  const app = await open();
  const { backend, press, see, made, sell } = app;
  await press('Close');
  await sellFromItsPage(app);
  await see('Is this another one?');
  // The second sale gets its answer, while the first one, from cart A, stays open.
  await press('Another one');
  await see('Sale successful');
  await app.restart();
  // Nobody knows yet what came of the first one.
  await see('No answer came');
  await press('OK');
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 70 * 60_000);
  await act(async () => router.navigate('/org/cart'));
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  // Cart A repeats its first sale, which the backend has already. That is why the count below is
  // still 2 though this was sent 70 minutes later.
  await sell('cart A');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  expect(made()).toHaveLength(2);
  await sellFromItsPage(app);
  // Either outcome will do, as long as no third sale is made: what counts is that the latest
  // unanswered try is not forgotten over the older, answered one.
  await see(/^(Is this another one\?|Sale successful)$/);
  expect(made()).toHaveLength(2);
});

const HOUR = 60 * 60_000;

// In the first row the last try comes 2.5 hours after the own sale. In the second, with the first
// try at 12:00 on the phone, the backend had 9:00 for the own sale and has 11:30 for the
// colleague's, so both seem older than the try.
test.each<[what: string, isAheadBy: number, isTriedAgain: boolean]>([
  ['it was tried again hours later', 0, true],
  ['the clock of the phone is hours ahead', 3 * HOUR, false],
])('a sale that is there is not told as missing beside one like it: %s', async (_, isAheadBy, isTriedAgain) => {
  const app = await open('reply', isAheadBy);
  const { backend, press, see, made } = app;
  const [own] = made();
  if (!own) throw new Error('It was not made');
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 2.5 * HOUR);
  // A colleague has sold the same meanwhile.
  const { id: _own, ...fields } = own;
  // Stamped by the backend's clock, which has moved on by 2.5 hours together with the phone's.
  backend.data.sales.insert({ ...fields, sale_ref: 'SALE-LATER', sold_at: new Date(backend.clock()).toISOString() });
  if (isTriedAgain) {
    backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
    await press('Complete Sale');
    await see(/may or may not have been made/);
    await press('OK');
  }
  await press('Close');
  await sellFromItsPage(app);
  const [told] = await see(/The same was sent before/);
  expect(told).toHaveTextContent(/SALE-LATER/);
  expect(told).toHaveTextContent(new RegExp(own.sale_ref));
});

test('where the list of sales never comes through, the next customer can buy the same all the same', async () => {
  const app = await open();
  const { backend, press, see } = app;
  await press('Close');
  // No `times` here, so the list stays lost for the rest of the test.
  backend.setFaults([{ method: 'GET', path: '/stores/*/sales-list/', drop: 'reply' }]);
  await sellFromItsPage(app);
  await see(/^(Is this another one\?|No answer came, so the sale .*)$/);
  // The phone may first say that it got no answer. Trying once more then has to bring up the
  // question, or the next customer could never be served.
  if (!screen.queryByText('Is this another one?')) {
    await press('OK');
    await press('Complete Sale');
  }
  await see('Is this another one?');
});

test('a sale that was sent before the app was updated is told as there to whoever enters it anew', async () => {
  const app = await open();
  const { press, see, made } = app;
  await press('Close');
  // Sales were noted without what was there before them.
  await changeStorage<Record<string, object>>('app.requests.open-bookings.v1', (tries) =>
    Object.fromEntries(Object.entries(tries ?? {}).map(([name, held]) => [name, { ...held, before: undefined }])),
  );
  await sellFromItsPage(app);
  // An old note doesn't tell what was there before the sale, so the phone has nothing to sort out
  // earlier sales by. It still has to name its own.
  const [told] = await see(/The same was sent before/);
  expect(told).toHaveTextContent(new RegExp(made()[0]?.sale_ref ?? '-'));
});

test('one sale that was sent from its cart and from its own page is not taken for two', async () => {
  const app = await open();
  const { backend, press, see } = app;
  await press('Close');
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellFromItsPage(app);
  // This answer ties the entry from the page to the sale of cart A: two places have sent it, but
  // it is one sale.
  await press('The same one');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  backend.setFaults([{ method: 'GET', path: '/stores/*/sales-list/', drop: 'reply' }]);
  await sellFromItsPage(app);
  // The pattern also takes the text for several sales, so that a wrong one is found at once and
  // shown by the next check, instead of the wait running out.
  const [told] = await see(/^(Is this another one\?|The same was sent more than once before.*)$/);
  expect(told).toHaveTextContent('Is this another one?');
});

test('who means the one of two sales that is there, as they are told, does not make the other', async () => {
  const app = await open();
  const { backend, press, see, made } = app;
  await press('Close');
  // The other way round from the tests that open with 'request': cart A's sale is there, and the
  // one from the page never arrives.
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'request', times: 2 }]);
  await sellFromItsPage(app);
  await press('Another one');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  await sellFromItsPage(app);
  await see(/If you mean that one, it counts only once. There by now/);
  expect(made()).toHaveLength(1);
  // The seller means the sale that is there. Sending the open try now would make the missing one,
  // so nothing may go out and the count stays at 1.
  await press('The same one');
  await see(/^This was not sent: one like it may be there already/);
  expect(made()).toHaveLength(1);
});

test('a sale without an answer is asked about when it is entered anew, though its cart was sold again with more in it', async () => {
  const app = await open();
  const { press, see, checkOut, made } = app;
  await press('Close');
  await press('cart A');
  await press('More Quantity of Dress');
  await press('Confirm sale');
  // Cart A now has three units and is sold with an answer. The first sale, of two, is still
  // without one, and the success of its cart must not wipe out that note.
  await checkOut();
  await press('Sell again');
  await see('Sale successful');
  await press('Close');
  expect(made()).toHaveLength(2);
  await sellFromItsPage(app);
  await see(/^(Is this another one\?|Sale successful)$/);
  // "Sale successful" is fine too, if it stands for the first sale of two units: 2 shows that no
  // third was made.
  expect(made()).toHaveLength(2);
});

test('of a piece that many buy, the own sale comes first, also after another one without an answer', async () => {
  const app = await open('request');
  const { backend, press, see, made } = app;
  await press('Close');
  const now = Date.now;
  // Read before the clock is mocked, so it marks the time of the first try and not the second one
  // 50 minutes later.
  const start = backend.clock();
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 50 * 60_000);
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellFromItsPage(app);
  await press('Another one');
  await see(/may or may not have been made/);
  await press('OK');
  const [own] = made();
  if (!own) throw new Error('It was not made');
  const { id: _, ...fields } = own;
  // These 39 sales fall into minutes 1 to 39, between the lost try at 0 and the own sale at about
  // 50. They come after the first try and before the second, and still must not stand ahead of the
  // own one.
  for (let minutes = 1; minutes < 40; minutes++) {
    const sold_at = new Date(start + minutes * 60_000).toISOString();
    backend.data.sales.insert({ ...fields, sale_ref: `SALE-EARLIER-${minutes}`, sold_at });
  }
  await press('Close');
  await sellFromItsPage(app);
  const [told] = await see(/There by now/);
  expect(told).toHaveTextContent(new RegExp(`else’s:\\s+${own.sale_ref}, `));
});

test('where the list of sales never comes through, whoever knows that it is another one can sell it, also after two without an answer', async () => {
  const app = await open();
  const { backend, press, see } = app;
  await press('Close');
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellFromItsPage(app);
  await press('Another one');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  // Two tries are open by now, and without the list nothing can tell what came of them.
  backend.setFaults([{ method: 'GET', path: '/stores/*/sales-list/', drop: 'reply' }]);
  await sellFromItsPage(app);
  await see(/^(Is this another one\?|The same was sent more than once before.*|No answer came, so the sale .*)$/);
  // One more try is allowed for, after which the question has to be there. Being told again that
  // the same was sent more than once would leave no way to sell.
  if (!screen.queryByText('Is this another one?')) {
    await press('OK');
    await press('Complete Sale');
    await see(/^(Is this another one\?|The same was sent more than once before.*|No answer came, so the sale .*)$/);
  }
  expect(screen.queryByText('Is this another one?')).not.toBeNull();
});

test('what this phone had sold before is not told as come since', async () => {
  const app = await open('request');
  const { backend, press, see } = app;
  await press('Close');
  // Three dresses are sold with an answer before the single one is tried.
  await sellFromItsPage(app, 3);
  await press('Send this too');
  await see('Sale successful');
  await press('Close');
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'request', times: 2 }]);
  await sellFromItsPage(app, 1);
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  await sellFromItsPage(app, 1);
  const [told] = await see(/The same was sent before/);
  // The sale of three has the same piece in it, but was there before the lost try, so it can't be
  // what became of that.
  expect(told).not.toHaveTextContent(/There by now/);
});

test('the sale that a colleague has made in place of a lost one is not made again', async () => {
  const app = await open();
  const { backend, press, see, made } = app;
  const [own] = made();
  if (!own) throw new Error('It was not made');
  // It never arrived: the one that is there is a colleague's, who has sold another piece with it.
  const [line] = own.items;
  if (!line) throw new Error('It is empty');
  // Turns the phone's sale into that of someone else: no key that ties it to the phone's request,
  // one more line and another seller. The phone can then find it just by the dresses it has in
  // common.
  backend.data.sales.update(own.id, {
    key: null,
    items: [...own.items, { ...line, id: line.id + 1, variant: TOTE }],
    sold_by: backend.data.users.find(({ id }) => id !== own.sold_by)?.id,
  });
  await press('Close');
  await sellFromItsPage(app);
  await see(/There by now/);
  await press('A colleague entered it');
  await see(/^This is there already: /);
  expect(backend.data.sales.where('store', STORE).filter(({ sale_ref }) => sale_ref === own.sale_ref)).toHaveLength(1);
});

test('a sale that is missing is not made with the key of a cart whose customer still waits: both are made', async () => {
  const app = await open('request');
  const { backend, press, see, sell, made } = app;
  // One call covers one checkout, since that uses up both drops. It has to be called anew before
  // each sale that is to be lost.
  const lose = () => backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'request', times: 2 }]);
  await press('Close');
  // A second customer buys the same without an answer, and a third one with one.
  lose();
  // So far there are cart A's try and this one, both lost. The next sale gets through and is the
  // only one made.
  await sellFromItsPage(app);
  await press('Another one');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  await sellFromItsPage(app);
  await press('Another one');
  await see('Sale successful');
  await press('Close');
  expect(made()).toHaveLength(1);
  // The cart is tried again, in vain.
  await act(async () => router.navigate('/org/cart'));
  lose();
  await sell('cart A');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  // Only the third customer's is there. Whose is the last that was sent, the phone can't know.
  await sellFromItsPage(app);
  // Two tries are open and one equal sale is there. It could belong to either, so the phone
  // refuses instead of sending one of them again.
  await press('The same one');
  await see(/^This was not sent/);
  await press('OK');
  await press('Complete Sale');
  // This makes a sale of its own and leaves the try of cart A alone, so that the cart can still be
  // sold below. Had it used that one's key, the cart would have been answered with this sale, and
  // the count would end at 2.
  await press('Another one');
  await see('Sale successful');
  await press('Close');
  await act(async () => router.navigate('/org/cart'));
  await sell('cart A');
  // The cart goes away once its sale is answered.
  await waitFor(() => expect(screen.queryByText('cart A')).toBeNull());
  // Three customers have the same goods by now.
  expect(made()).toHaveLength(3);
});

test('a third sale that could not be sent is not taken for one of two before it without an answer', async () => {
  const app = await open();
  const { backend, device, press, see, made } = app;
  await press('Close');
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'reply', times: 2 }]);
  await sellFromItsPage(app);
  await press('Another one');
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  expect(made()).toHaveLength(2);
  // The third customer buys the same, and the line is gone just then.
  await sellFromItsPage(app);
  await see('Is this another one?');
  // The line goes after the question has come up, so the list could still be read and just the
  // sending fails.
  device.online(false);
  await press('Another one');
  const [told] = await see(/may or may not have been made|^Sale was not created|nothing was sent/);
  // Keeps what the phone claimed, because the answer to a second question further down depends on
  // it.
  const isToldAsSent = /may or may not/.test(String(told?.props.children));
  await press('OK');
  device.online(true);
  await press('Complete Sale');
  await see(/^(Is this another one\?|Sale successful)$/);
  // Whoever was told that it may have been made tries that very one again.
  if (screen.queryByText('Is this another one?')) await press(isToldAsSent ? 'The same one' : 'Another one');
  await see(/^(Sale successful|This was not sent)/);
  const isToldAsMade = screen.queryByText('Sale successful') !== null;
  // Compared in one go, so that a failure shows all three: the phone didn't say that it may have
  // been sent, it ended in success, and there are three sales.
  expect([isToldAsSent, isToldAsMade, made().length]).toEqual([false, true, 3]);
});

test('a colleague’s sale is shown to a phone whose app was updated since, and whose clock is ahead', async () => {
  const { backend, ...app } = await open('request', 5 * 60_000);
  // The moment was noted then by the clock of the phone.
  await changeStorage<Record<string, { sentAt: number }>>('app.requests.open-bookings.v1', (tries) =>
    Object.fromEntries(Object.entries(tries ?? {}).map(([name, held]) => [name, { ...held, before: held.sentAt }])),
  );
  await app.press('Close');
  const sale = saleForm(STORE, [saleLine(DRESS, 2, backend.data.variants.get(DRESS)?.price.initial ?? 0)]);
  // Another user sends the same goods with a key of their own, so the phone can't know this sale
  // by its key. The backend is five minutes behind, so the sale also seems older than the moment
  // in the phone's note.
  await signedIn(backend, 'manager').call('POST', `/stores/${STORE}/sales/`, sale, { 'Idempotency-Key': 'other' });
  await sellFromItsPage({ backend, ...app });
  await app.press('A colleague entered it');
  await app.see(/^This is there already: /);
  expect(app.made()).toHaveLength(1);
});

// With the request lost, the colleague's sale is the only one. With the reply lost, the phone's
// own stands beside it and both have to be shown.
test.each([
  ['request', 'alone', 1],
  ['reply', 'beside the own', 2],
] as const)(
  'a sale that a colleague has made in place of a lost one is not made again from the checkout that still stands open (%s lost): it is shown %s',
  async (lost, _, sales) => {
    const { backend, press, see, made } = await open(lost);
    const sale = saleForm(STORE, [saleLine(DRESS, 2, backend.data.variants.get(DRESS)?.price.initial ?? 0)]);
    const colleague = signedIn(backend, 'manager');
    await colleague.call('POST', `/stores/${STORE}/sales/`, sale, { 'Idempotency-Key': 'of a colleague' });
    // The checkout was never closed, so the phone has to look for other sales even when the same
    // one is just tried again.
    await press('Complete Sale');
    await press('A colleague entered it');
    const [told] = await see(/^This is there already: /);
    // Goes through whatever was made, so one sale is looked for in the first row and two in the
    // second.
    for (const { id } of made()) expect(told).toHaveTextContent(new RegExp(`S-${id}`));
    expect(made()).toHaveLength(sales);
  },
);

test.each([
  ['Another one', 2],
  ['The same one', 1],
] as const)(
  'a cart whose sale was answered from elsewhere is not sold again without a question: %s',
  async (answer, sales) => {
    const app = await open();
    const { press, see, sell, made } = app;
    await press('Close');
    await sellFromItsPage(app);
    // The sale of cart A gets its answer here, on the page of the piece. The cart itself has not
    // been part of that and is still on the phone.
    await press('The same one');
    await see('Sale successful');
    await press('Close');
    router.navigate('/org/cart');
    await see('May be sold already');
    await sell('cart A');
    // Going back to the same one leaves the single sale, while another one adds a second for this
    // cart.
    await press(answer);
    await see('Sale successful');
    expect(made()).toHaveLength(sales);
  },
);

/** Cart B is on its way to be sold, and its seller has come back to the carts. */
async function openWhileSelling() {
  const app = await open();
  const { press, sell, holdCall } = app;
  await press('Close');
  // Holds back the next sale until arrive is called. Set up before cart B is sold, or its request
  // would be through already.
  const arrive = holdCall({ method: 'POST', path: '/stores/*/sales/' });
  await sell('cart B');
  await press('Another one');
  await press('Close');
  router.replace('/org/customers');
  router.navigate('/org/cart');
  return { ...app, arrive };
}

test('a sale that is still on its way is waited for, unless its seller means the next one too', async () => {
  const app = await openWhileSelling();
  const { see, arrive, made } = app;
  await sellFromItsPage(app, 1);
  await see('The last one is still on its way');
  arrive();
  await see('Sale successful');
  await waitFor(() => expect(screen.queryByText('The last one is still on its way')).toBeNull());
  // These are cart A's and cart B's. The single dress was never confirmed, so the success that
  // shows up belongs to cart B.
  expect(made()).toHaveLength(2);
});

test.each(['as it was', 'with more in it'])(
  'a cart whose sale is on its way is not sold again: %s',
  async (content) => {
    const { press, see, sell, arrive, made } = await openWhileSelling();
    if (content !== 'as it was') {
      await press('Expand cart B');
      // The sale on its way still has two units while the cart now has three. The change must not
      // make it pass for a new sale.
      await press('More Quantity of Dress');
    }
    await sell('cart B');
    await see(/^This was sent before, and is still on its way/);
    await press('OK');
    arrive();
    await see('Sale successful');
    // Cart A's and cart B's first sale; the second press on cart B has added none.
    expect(made()).toHaveLength(2);
  },
);

const NOT_SENT = /^This one was not sent/;
const SOLD = 'Sale successful';

// Both rows show the same two messages in turn. If the seller waits, they first read that theirs
// was not sent; if the last sale arrives while the question is open, its success comes first.
test.each([
  ['they wait', NOT_SENT, SOLD],
  ['the question was still open', SOLD, NOT_SENT],
])(
  'who sells to the next customer while the last sale arrives does not read that as theirs: %s',
  async (_, first, then) => {
    const { press, see, sell, arrive, made } = await openWhileSelling();
    await sell('Obinna Eze');
    await see('The last one is still on its way');
    if (first === NOT_SENT) await press('Wait');
    else arrive();
    await see(first);
    await press('OK');
    // In the second row this is the second call, so arrive has to bear being called again.
    arrive();
    await see(then);
    // Cart A's and cart B's. Obinna Eze's was not sent in either row, whatever success was shown.
    expect(made()).toHaveLength(2);
  },
);
