import { screen } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { addMovement } from '../../../dev-backend/inventory/booking';
import { ProductSaleDetailScreen } from './variant-sale-page';

/** Four are free and one is reserved. */
const VARIANT = 30_014;

async function open(
  params: object = {},
  as: 'cashier' | 'owner' = 'cashier',
  backend = createBackend({ clock: () => Date.now() }),
) {
  const page = await openPage(ProductSaleDetailScreen, {
    as,
    backend,
    params: { productId: VARIANT, ...params },
  });
  await page.see('In Stock: 4');
  return {
    ...page,
    async sellNow(delivery = 'All Delivered') {
      await page.press('Sell now');
      await page.press('Skip');
      await page.press('Continue');
      await page.press(delivery);
      await page.press('Complete Sale');
    },
  };
}

test('a sale takes free units first, then reserved ones, then back-orders', async () => {
  const { backend, press, type, see, sellNow } = await open();
  await press('Sell from reserved');
  await see('Use up all available quantity before selling from reserved.');
  await press('OK');
  await type('Enter Unit Quantity', '9');
  await press('Back order stock');
  await see('Reserved quantity is still available. Use it before backordering.');
  await press('OK');
  await press('Sell from reserved');
  await press('More Enter quantity');
  await press('Add to sale');
  await press('Back order stock');
  await type('Enter quantity', '2');
  await press('Add to sale');
  await see('To backorder');

  await sellNow('Not Delivered');
  await see('Sale successful');
  const [sale] = backend.data.sales.filter(({ key }) => key !== null);
  expect(sale?.items).toMatchObject([{ variant: VARIANT, quantity: 7 }]);
  expect(backend.findMistakes()).toEqual([]);
  await press('Close');
  await see('In Stock: 0');
});

test('reserved units that are gone after a refresh can be back-ordered instead', async () => {
  const { backend, press, type, see, sellNow, renew } = await open({ qty: 4 });
  await press('Sell from reserved');
  await press('More Enter quantity');
  await press('Add to sale');
  await press('Back order stock');
  await type('Enter quantity', '2');
  await press('Add to sale');
  const { batch = null } = backend.data.movements.where('variant', VARIANT).at(-1) ?? {};
  const occasion = { store: 101, variant: VARIANT, user: null, created_at: '', reason_code: 'sale' };
  addMovement(backend.data, occasion, 'delivery', batch, { on_hand: -1, reserved: -1 });
  await renew();
  await press('Sell now');
  await see(/for the remaining 1 unit\.$/);
  for (const button of ['OK', 'Back order stock', 'Add to sale']) await press(button);
  expect(screen.getByLabelText('Enter Unit Quantity').props.value).toBe('7');
  await sellNow('Not Delivered');
  await see('Sale successful');
  expect(backend.data.sales.all().at(-1)?.items).toMatchObject([{ variant: VARIANT, quantity: 7 }]);
});

test('a failed refresh after a sale keeps the success dialog open', async () => {
  const { backend, press, see, sellNow } = await open({ qty: 2 });
  backend.setFaults([{ path: '/stores/*/variants/*/pos-detail/', status: 500 }]);
  await sellNow();
  await see('Sale successful');
  await press('Close');
  await see('In Stock: 4');
});

test('a sale that is refused for lack of stock loads the new stock', async () => {
  const { backend, press, see, sellNow } = await open({ qty: 4 });
  const { batch = null } = backend.data.movements.where('variant', VARIANT).at(-1) ?? {};
  const occasion = { store: 101, variant: VARIANT, user: null, created_at: '', reason_code: 'sale' };
  addMovement(backend.data, occasion, 'sale', batch, { on_hand: -2 });
  await sellNow();
  await see(/^Only 2 of .* are available/);
  await press('OK');
  await press('Close');
  await see('In Stock: 2');
});

test('a quantity above the stock in the address can’t be sold', async () => {
  const { press, see } = await open({ qty: 6 });
  await press('Sell now');
  await see(/^Only 4 units are currently available/);
});

test('the page opens with the figures of the list and sells at the latest price', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  const page = await openApp('/org/pos', { as: 'cashier', backend });
  await page.see(/Available: 36/);
  const price = { cost: 1, initial: 7777, final: 7000 };
  backend.data.variants.update(30_001, { price });
  const release = page.holdReplies('/variants/30001/pos-detail/');

  await page.press(/^S • Available: 3/);
  await page.see('How many units are you selling?');
  await page.press('More Enter Unit Quantity');
  release();
  await page.see('Price: ₦7,777');
  await page.press('Sell now');
  await page.press('Skip');
  await page.press('Continue');
  await page.press('Complete Sale');
  await page.press('Close');
  const [sale] = backend.data.sales.filter(({ key }) => key !== null);
  expect(sale?.items).toMatchObject([{ price: 7777 }]);
  await page.press('Back');
  await page.see(/Available: 35/);
});

test('a rule of the store holds though the reply for a variant leaves it out', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  Object.assign(backend.data.stores.get(101)?.settings ?? {}, { fix_price_enforced: true });
  const { fetch } = backend;
  backend.fetch = async (...call) => {
    const reply = await fetch(...call);
    if (!/pos-detail/.test(String(call[0]))) return reply;
    return Response.json({ ...(await reply.json()), store_settings: {} });
  };
  await open({}, 'cashier', backend);
  expect(screen.queryByLabelText('Show the final price')).toBeNull();
});

test('a price that was agreed in the checkout holds until the sale is over', async () => {
  const { press, type, see } = await open({ qty: 1 });
  await press('Sell now');
  await press('Skip');
  await type(/^Enter sold price per item/, '5000');
  await press('Close');
  await see('/  ₦5,000');
  await press('Sell now');
  await press('Skip');
  await see(/^Total price: ₦5,000/);
  await press('Continue');
  await press('Complete Sale');
  await see('Sale successful');
  await press('Close');
  await press('More Enter Unit Quantity');
  expect(screen.queryByText('/  ₦5,000')).toBeNull();
});

test('a quantity entered for the next customer stays when the last sale ends', async () => {
  const { holdReplies, press, see, sellNow } = await open({ qty: 2 });
  const release = holdReplies('/stores/101/sales/');
  await sellNow();
  await press('Close');
  await press('Less Enter Unit Quantity');
  release();
  await see(/^The sale from .* is made: S-/);
  expect(screen.getByLabelText('Enter Unit Quantity').props.value).toBe('1');
});

test('units go into the chosen cart, and the message names its customer', async () => {
  const { press, type, see } = await open({ qty: 2 });
  await press('Add to cart');
  await press('Skip');
  await press('Add to new cart');
  await see("2 items added to guest's cart.");
  await press('More Enter Unit Quantity');
  await press('Add to cart');
  await type('Search by name, phone, or email', 'Obinna');
  await press(/^Obinna Eze/);
  await press('Add to cart');
  await press(/^Guest order/);
  await press('Add to cart');
  await see("1 item added to guest's cart.");
});

test('a button pressed before the dialogs are built opens its dialog', async () => {
  const waiting = jest.spyOn(jest.requireActual('react'), 'startTransition').mockImplementation();
  const { press, see } = await open({ qty: 1 });
  await press('Sell now');
  await see('Skip');
  waiting.mockRestore();
});

test('half a unit is refused where it is typed', async () => {
  const { press, type, see } = await open();
  await type('Enter Unit Quantity', '2.5');
  await see('Enter a whole number.');
  await press('Sell now');
  await see('Enter a valid quantity.');
});
