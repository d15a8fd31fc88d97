import { screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { lineOf } from '@/testing/cart-line';
import { createBackend, openApp } from '@/testing/open-page';
import { addToOfflineCart } from '../carts/offline-carts';

const DRESS = 30_001;

async function open() {
  const backend = createBackend({ clock: () => Date.now() });
  const app = await openApp('/org/cart', { as: 'cashier', backend });
  const { press, see, type } = app;
  await see('Cart Is Empty');
  const before = backend.data.sales.all().length;
  const lose = (drop: 'request' | 'reply') =>
    backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop, times: 2 }]);
  return {
    ...app,
    lose,
    made: () => backend.data.sales.all().slice(before),
    async begin(units = 2) {
      router.navigate(`/org/pos/${DRESS}?qty=${units}`);
      await press('Sell now');
      await press('Skip');
    },
    async payInFull() {
      await press('Mark Sale As Paid');
      await press('Continue');
      await press('Complete Sale');
    },
    async payInPart() {
      await press('Mark Sale As Partial');
      await type('Enter amount deposited', '100');
      await press('Continue');
      await press('Create Partial Sale');
    },
    async readLost() {
      await see(/may or may not have been made/);
      await press('OK');
    },
  };
}

/** Paid in full, it never arrives. The customer pays only a part, and that is made, but its answer is lost. */
async function loseBoth({
  press,
  lose,
  made,
  begin,
  payInFull,
  payInPart,
  readLost,
}: Awaited<ReturnType<typeof open>>) {
  await begin();
  lose('request');
  await payInFull();
  await readLost();
  await press('Back');
  lose('reply');
  await payInPart();
  await press('Send this too');
  await readLost();
  expect(made()).toHaveLength(1);
}

test('a sale whose payment is changed to and fro is not made twice without a question', async () => {
  const app = await open();
  const { press, see, made, payInFull } = app;
  await loseBoth(app);
  // They find the rest of the money.
  await press('Back');
  await payInFull();
  await see(/^(Sale successful|Is this another one\?|An earlier one may have been done)$/);
  expect(made()).toHaveLength(1);
});

test('a cart is not sold silently beside the same goods that were sent from their page', async () => {
  const { backend, press, see, lose, made, begin, payInPart, readLost, restart } = await open();
  const price = backend.data.variants.get(DRESS)?.price.initial ?? 0;
  const line = lineOf(DRESS, 2, { price, total_price: 2 * price });
  await addToOfflineCart(101, [line], { force_new: true, order_ref: 'cart A' });
  await restart();
  const sellCart = async () => {
    await press('Sell cart A');
    await press('Confirm sale');
    await press('Continue');
    await press('Complete Sale');
  };
  lose('request');
  await sellCart();
  await readLost();
  await press('Close');
  await begin();
  lose('reply');
  await payInPart();
  await press('Send this too');
  await readLost();
  await press('Close');
  expect(made()).toHaveLength(1);
  router.navigate('/org/cart');
  await sellCart();
  await see(
    /^(Sale successful|Is this another one\?|An earlier one may have been done|This cart may be sold already)$/,
  );
  expect(made()).toHaveLength(1);
});

/** The next customer buys one of the same, which is another sale. */
async function serveNext({ press, see, made, begin, payInFull }: Awaited<ReturnType<typeof open>>) {
  await begin(1);
  await payInFull();
  await press('Send this too');
  await see('Sale successful');
  await press('Close');
  expect(made()).toHaveLength(2);
}

test('who sees their sale, paid in part, and says that it is the same one does not make it twice', async () => {
  const app = await open();
  const { press, see, made, begin, payInFull } = app;
  await loseBoth(app);
  await press('Close');
  await serveNext(app);
  // The first one is back with the rest of the money.
  await begin();
  await payInFull();
  await see(/The same was sent before/);
  await press('The same one');
  await see(/^(Sale successful|This was not sent.*|An earlier one may have been done)$/);
  if (screen.queryByText('Sale successful')) expect(made()).toHaveLength(2);
});

test('a sale that is there is asked about when it is entered anew with another payment, after the next customer', async () => {
  const app = await open();
  const { press, see, lose, made, begin, payInFull, payInPart, readLost } = app;
  await begin(2);
  lose('reply');
  await payInFull();
  await readLost();
  await press('Close');
  expect(made()).toHaveLength(1);
  await serveNext(app);
  // The first one pays but a part after all.
  await begin(2);
  await payInPart();
  await see(/^(Sale successful|Is this another one\?|An earlier one may have been done)$/);
  expect(made()).toHaveLength(2);
});

test('a sale whose price is changed to and fro is not made twice', async () => {
  const { press, see, type, lose, made, begin, payInFull, readLost } = await open();
  const price = 'Enter sold price per item, Ankara maxi dress S';
  await begin();
  lose('request');
  await payInFull();
  await readLost();
  await press('Back');
  await type(price, '15000');
  lose('reply');
  await payInFull();
  await press('Send this too');
  await readLost();
  await press('Back');
  await type(price, '19425');
  await payInFull();
  await press('The same one');
  await see(/^(Sale successful|An earlier one may have been done|This was not sent.*)$/);
  expect(made()).toHaveLength(1);
});
