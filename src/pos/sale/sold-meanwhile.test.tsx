import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { getOfflineStoreCarts } from '@/pos/carts/offline-carts';
import { createBackend, openApp } from '@/testing/open-page';
import { saleForm, saleLine } from '../../../dev-backend/sales/testing';
import { signedIn } from '../../../dev-backend/testing';

const STORE = 101;
const SALES = `/stores/${STORE}/sales/`;
const DRESS = 30_001;

async function open(url = `/org/pos/${DRESS}`) {
  const backend = createBackend({ clock: () => Date.now() });
  const { sales } = backend.data;
  const before = sales.all().length;
  const page = await openApp(url, { as: 'cashier', backend });
  const { asked, press, see, type } = page;
  const pressAll = async (...buttons: (string | RegExp)[]) => {
    for (const button of buttons) await press(button);
  };
  const posts = () => asked().filter((call) => call === `POST ${SALES}`).length;
  return {
    ...page,
    pressAll,
    made: () => sales.all().length - before,
    /** Presses what sends a sale, which is on its way until the returned function is called. */
    async send(button: string) {
      const sent = posts();
      const arrive = page.holdCall({ method: 'POST', path: SALES });
      await press(button);
      await waitFor(() => expect(posts()).toBe(sent + 1));
      return arrive;
    },
    async enter(units = '1') {
      await type('Enter Unit Quantity', units);
      await pressAll('Sell now', 'Skip', 'Continue');
    },
    /** Nobody learns what became of the sale, which is asked for twice. */
    async sellUnanswered(drop: 'reply' | 'request') {
      backend.setFaults([{ method: 'POST', path: SALES, drop, times: 2 }]);
      await press('Complete Sale');
      await see(/may or may not have been made/);
      await pressAll('OK', 'Close');
      backend.setFaults([]);
    },
    /** The same as the last one, which its page still holds. */
    sellAgain: () => pressAll('Sell now', 'Skip', 'Continue', 'Complete Sale'),
  };
}

test.each([
  ['told before the same one goes out', 'The same one', /^The same was sold meanwhile/, 1],
  ['no reason to hold back the next customer’s', 'Another one', /^Sale successful$/, 2],
])(
  'a sale that a colleague makes while the question about the lost one stands is %s',
  async (_, answer, told, sales) => {
    const { backend, press, see, enter, sellUnanswered, sellAgain, made } = await open();
    await enter();
    await sellUnanswered('request');
    await sellAgain();
    await see('Is this another one?');
    // The customer has gone to the next till.
    const price = backend.data.variants.get(DRESS)?.price.initial ?? 0;
    const form = saleForm(STORE, [saleLine(DRESS, 1, price)]);
    const { status } = await signedIn(backend, 'manager').call('POST', SALES, form, { 'Idempotency-Key': 'other' });
    expect(status).toBe(201);
    await press(answer);
    await see(told);
    expect(made()).toBe(sales);
  },
);

test.each([
  ['Another one', 2],
  ['The same one', 1],
])('on a weak line, the own lost sale is not told as one that was sold meanwhile: %s', async (answer, sales) => {
  const { backend, press, see, enter, sellUnanswered, sellAgain, made } = await open();
  await enter();
  await sellUnanswered('reply');
  // The line is still bad when the app looks what has come since.
  backend.setFaults([{ method: 'GET', path: '/stores/*/sales-list/', drop: 'reply' }]);
  await sellAgain();
  await see('Is this another one?');
  backend.setFaults([]);
  await press(answer);
  await see('Sale successful');
  expect(made()).toBe(sales);
});

test('who has said that this is another one sells it, though the first is answered while the question stands', async () => {
  const { asked, press, pressAll, see, enter, send, made } = await open();
  await enter();
  const arrive = await send('Complete Sale');
  await pressAll('Close', 'Back');
  // The next customer buys the same.
  await press(/^S • Available: 3/);
  await enter();
  await press('Complete Sale');
  await see('Is this another one?');
  const calls = asked().length;
  arrive();
  // Once it is answered, the page beneath is read anew.
  await waitFor(() => expect(asked().length).toBeGreaterThan(calls));
  await press('Another one');
  await see('Sale successful');
  await press('OK');
  await waitFor(() => expect(made()).toBe(2));
});

test.each([
  ['from its page', false],
  ['out of a cart', false],
  ['from its page', true],
  ['out of a cart', true],
])(
  'a sale that was told as made while the same was entered is not made twice, though one like it was lost before: %s, pressed too early: %s',
  async (how, isEarly) => {
    const { press, pressAll, see, type, enter, send, sellUnanswered, sellAgain, made } = await open();
    // The first customer leaves without the goods.
    await enter('2');
    await sellUnanswered('request');
    // The next one buys the same, and the line is slow.
    await sellAgain();
    const arrive = await send('Another one');
    // Their seller goes back, and enters it anew.
    await pressAll('Close', 'Back');
    await press(/^S • Available: 3/);
    if (how === 'from its page') await enter('2');
    else {
      await type('Enter Unit Quantity', '2');
      await pressAll('Add to cart', 'Skip', 'Add to new cart');
      await see(/added to guest's cart/);
      router.navigate('/org/cart');
      await press(/^Sell /);
      await pressAll('Confirm sale', 'Continue');
    }
    if (isEarly) {
      await pressAll('Complete Sale', 'The same one');
      await see(/^This was not sent|^This was sent before/);
      await press('OK');
    }
    arrive();
    await see('Sale successful');
    await pressAll('OK', 'Complete Sale');
    // It is the one that they have just read of.
    await press('The same one');
    await waitFor(() => expect(screen.queryByText('Complete Sale')).toBeNull());
    expect(made()).toBe(1);
  },
);

/** The first of some carts is on its way to be sold when the next customer's goods are to go into one. */
async function openCarts(count: number) {
  const page = await open('/org/pos');
  const { press, pressAll, see, send } = page;
  const begin = async () => {
    await press('More Enter Unit Quantity');
    await waitFor(async () => {
      await press('Add to cart');
      screen.getByText('Customer Info');
    });
    await press('Skip');
  };
  await press(/^S • Available: 3/);
  await see('How many units are you selling?');
  for (let made = 1; made <= count; made += 1) {
    await begin();
    await press('Add to new cart');
    await waitFor(async () => expect(await getOfflineStoreCarts(STORE)).toHaveLength(made));
  }
  const carts = await getOfflineStoreCarts(STORE);
  router.push('/org/cart');
  await pressAll(`Sell ${carts[0]?.title}`, 'Confirm sale', 'Continue');
  const arrive = await send('Complete Sale');
  await press('Close');
  router.back();
  await begin();
  await see('May be sold already');
  const choice = (at: number) => screen.getByRole('radio', { name: new RegExp(`Order ref: ${carts[at]?.title}`) });
  return { ...page, arrive, choice };
}

test('a cart whose sale is on its way takes the goods of the next customer only if its seller chooses it', async () => {
  const { choice } = await openCarts(1);
  expect(choice(0)).not.toBeChecked();
});

test('the cart that the seller has chosen stays chosen when the sale of another cart is answered', async () => {
  const { arrive, choice } = await openCarts(3);
  expect(choice(1)).not.toBeChecked();
  await fireEvent.press(choice(1));
  arrive();
  await waitFor(() => expect(screen.getAllByRole('radio')).toHaveLength(2));
  expect(choice(1)).toBeChecked();
});

test('the next user of the phone is not told that a sale of the last one may be theirs', async () => {
  const { backend, device, holdReplies, press, pressAll, path, see, signIn, type, made } = await open();
  const [obinna] = backend.data.customers.filter(({ first_name }) => first_name === 'Obinna');
  const price = backend.data.variants.get(DRESS)?.price.initial ?? 0;
  const form = saleForm(STORE, [saleLine(DRESS, 1, price)], { customer: obinna?.id });
  await signedIn(backend, 'owner').call('POST', SALES, form, { 'Idempotency-Key': 'other' });
  await type('Enter Unit Quantity', '1');
  await press('Sell now');
  await type('Search by name, phone, or email', 'Obinna');
  await pressAll(/^Obinna Eze/, 'Continue', 'Continue');
  const answer = holdReplies(SALES);
  await press('Complete Sale');
  await waitFor(() => expect(made()).toBe(2));
  device.tapNotification({ route: '/org/profile' });
  await pressAll('Logout', 'Sign Out', 'Leave');
  await see('Welcome Back');
  await signIn('manager');
  await waitFor(() => expect(path()).not.toMatch(/sign-in/));
  answer();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(screen.queryByText('Entered meanwhile')).toBeNull();
});
