import { screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { getOfflineStoreCarts } from '@/pos/carts/offline-carts';
import { ProductSaleDetailScreen } from '@/pos/variant-sale/variant-sale-page';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { saleForm, saleLine } from '../../../dev-backend/sales/testing';
import { signedIn } from '../../../dev-backend/testing';

const VARIANT = 30_014;

test('a sale that a colleague makes while the question about the lost one stands is told before the own goes out', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  const params = { productId: VARIANT, qty: 1 };
  const { press, see } = await openPage(ProductSaleDetailScreen, { as: 'cashier', backend, params });
  await see('In Stock: 4');
  const sellNow = async () => {
    for (const button of ['Sell now', 'Skip', 'Continue', 'Delivered', 'Complete Sale']) await press(button);
  };
  backend.setFaults([{ method: 'POST', path: '/stores/*/sales/', drop: 'request', times: 2 }]);
  await sellNow();
  await see(/may or may not have been made/);
  await press('OK');
  await press('Close');
  await sellNow();
  await see('Is this another one?');
  // The customer has gone to the next till.
  const price = backend.data.variants.get(VARIANT)?.price.initial ?? 0;
  const form = saleForm(101, [saleLine(VARIANT, 1, price)]);
  const { status } = await signedIn(backend, 'manager').call('POST', '/stores/101/sales/', form, {
    'Idempotency-Key': 'other',
  });
  expect(status).toBe(201);
  await press('The same one');
  await see(/^(Sale successful|.*meanwhile.*|.*may be there.*)$/i);
  expect(backend.data.sales.filter(({ key }) => key !== null)).toHaveLength(1);
});

const STORE = 101;

test('a cart whose sale is on its way takes the goods of the next customer only if its seller chooses it', async () => {
  const backend = createBackend({ clock: () => Date.now() });
  const page = await openApp('/org/pos', { as: 'cashier', backend });
  const { press, see, holdCall } = page;
  await press(/^S • Available: 3/);
  await see('How many units are you selling?');
  await press('More Enter Unit Quantity');
  await waitFor(async () => {
    await press('Add to cart');
    screen.getByText('Customer Info');
  });
  await press('Skip');
  await press('Add to new cart');
  await waitFor(async () => expect(await getOfflineStoreCarts(STORE)).toHaveLength(1));
  const [cart] = await getOfflineStoreCarts(STORE);
  router.push('/org/cart');
  await press(`Sell ${cart?.title}`);
  const path = `/stores/${STORE}/sales/`;
  const arrive = holdCall({ method: 'POST', path });
  for (const button of ['Confirm sale', 'Continue', 'Complete Sale']) await press(button);
  await waitFor(() => expect(page.asked()).toContain(`POST ${path}`));
  await press('Close');
  router.back();
  await press('More Enter Unit Quantity');
  await waitFor(async () => {
    await press('Add to cart');
    screen.getByText('Customer Info');
  });
  await press('Skip');
  await see('Last used cart');
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.getByRole('radio')).not.toBeChecked();
  expect(screen.queryAllByText('May be sold already')).toHaveLength(1);
  arrive();
});
