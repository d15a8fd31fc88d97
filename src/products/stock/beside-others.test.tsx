import { screen, waitFor } from '@testing-library/react-native';
import { VariantDetailsPage } from '@/products/details/variant-details-page';
import { createBackend, openPage } from '@/testing/open-page';
import { book } from '../../../dev-backend/inventory/booking';
import { stockOf } from '../../../dev-backend/inventory/stock';
import { signedIn } from '../../../dev-backend/testing';

const MAIN = 101;
const VARIANT = 30_001;

test.each([
  // Another count after a lost one: "What was sent before this may have been done. Check that before you send this as well."
  ['34', 'Send this too'],
  // The same count, entered anew: "Is this another one?"
  ['33', 'The same one'],
  ['33', 'Another one'],
])('what is sold while a count is asked about is not put back: %s, %s', async (second, answer) => {
  const backend = createBackend();
  const { data } = backend;
  const onHand = () => stockOf(data, MAIN, VARIANT).on_hand;
  const batch = data.batches.where('variant', VARIANT).find(({ store }) => store === MAIN)?.id ?? null;
  const sell = (units: number) => {
    const created_at = new Date(backend.clock()).toISOString();
    book(data, { store: MAIN, variant: VARIANT, user: null, created_at, reason_code: 'sale' }, 'sale', batch, {
      on_hand: -units,
    });
  };
  const page = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId: VARIANT } });
  expect(onHand()).toBe(36);
  const count = async (units: string) => {
    await page.press('Adjust Stock');
    await page.type(/^Set quantity to/, '');
    await page.type(/^Set quantity to/, units);
    if (screen.queryByText('Select batch')) {
      await page.press(/^Target batch/);
      await page.press(/Available: 35/);
    }
    await page.press('Apply');
  };
  backend.setFaults([{ method: 'POST', path: '/**/adjust/', drop: 'request', times: 1 }]);
  await count('33');
  await page.see(/^No answer came/);
  await page.press('Close');
  await count(second);
  await page.see(answer);
  // Whoever is asked looks at the shelf first. Meanwhile the till sells five.
  sell(5);
  const sent = page.asked().filter((call) => call.endsWith('/adjust/')).length;
  await page.press(answer);
  await waitFor(() => screen.getAllByText(/^There are 31 now|^Inventory updated/), { timeout: 5000 });
  expect([onHand(), page.asked().filter((call) => call.endsWith('/adjust/')).length]).toEqual([31, sent]);
});

test.each([true, false])(
  'after a lost answer, another delivery that a colleague has just entered is still asked about, window closed: %s',
  async (isClosed) => {
    const backend = createBackend();
    const { movements, variants } = backend.data;
    const variantId = movements.find(({ store, damaged }) => store === MAIN && damaged === 1)?.variant ?? 0;
    const product = variants.get(variantId)?.product;
    const page = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId } });
    const onHand = () =>
      movements.where('variant', variantId).reduce((sum, one) => (one.store === MAIN ? sum + one.on_hand : sum), 0);
    const before = onHand();

    // The first delivery: never arrives.
    await page.press('Receive stock');
    await page.type('Stock quantity', '40');
    backend.setFaults([{ method: 'POST', path: '/**', drop: 'request', times: 1 }]);
    await page.press('Apply');
    await page.see(/^No answer came/);
    if (isClosed) {
      await page.press('Close');
      await page.press('Receive stock');
    }

    // The second one: a colleague enters it while the window is open.
    await page.type('Stock quantity', '25');
    const colleague = signedIn(backend, 'owner', 11);
    const reply = await colleague.call(
      'POST',
      `/products/${product}/variants/${variantId}/inventory/restock/`,
      { reason_code: 'restocked', quantity: 25, cost_price: 100, batch_number: 'BN-X', note: '' },
      { 'Idempotency-Key': 'colleague' },
    );
    expect(reply.status).toBeLessThan(300);
    await page.press('Apply');
    // It is among what is there by now: the user needs no second one.
    await page.see(/\+25 units/);
    await page.press('Cancel');
    // 25 came, once.
    expect(onHand() - before).toBe(25);
  },
);

test.each(['damaged', 'lost'] as const)(
  'what a colleague has restored as used is not restored again unasked: %s',
  async (pool) => {
    const backend = createBackend();
    const { data } = backend;
    const batch = data.batches.where('variant', VARIANT).find(({ store }) => store === MAIN)?.id ?? null;
    const created_at = new Date(backend.clock() - 3 * 86_400_000).toISOString();
    const occasion = { store: MAIN, variant: VARIANT, user: null, created_at, reason_code: pool };
    book(data, occasion, pool === 'damaged' ? 'damaged' : '', batch, { on_hand: -3, [pool]: 3 });
    const page = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId: VARIANT } });

    await page.press('Restore Lost or Damaged Stock');
    await page.press(/^Restore as/);
    await page.press('Used');
    await page.type('Quantity', '1');
    await page.type('Used price', '5000');
    // The unit that lay behind the shelf: a colleague has found it too, and enters it.
    const body = { pool, quantity: 1, condition: 'used', price: 5000 };
    const path = `/stores/${MAIN}/inventory/variants/${VARIANT}/restore/`;
    const reply = await signedIn(backend, 'owner', 11).call('POST', path, body, { 'Idempotency-Key': 'colleague' });
    expect(reply.status).toBeLessThan(300);
    await page.press('Apply');
    await waitFor(() => screen.getByText(/^Entered meanwhile: |^Created used variant|^There are 2 lost units now/), {
      timeout: 5000,
    });
    expect(stockOf(data, MAIN, VARIANT)[pool]).toBe(2);
  },
);

test.each([false, true])(
  'the window of prices shows what a colleague has set since, after a lost answer: %s',
  async (isLost) => {
    const backend = createBackend();
    const variant = backend.data.variants.update(30_001, { price: { cost: 10, initial: 90, final: 30 } });
    const page = await openPage(VariantDetailsPage, { as: 'manager', backend, params: { variantId: variant.id } });
    if (isLost) {
      await page.press('Edit Price');
      await page.type('Final price', '40');
      backend.setFaults([{ method: 'POST', path: '/**/price/', drop: 'request', times: 1 }]);
      await page.press('Save');
      await page.see(/^No answer came/);
    }
    backend.data.variants.update(30_001, { price: { cost: 10, initial: 90, final: 55 } });
    await page.press('Edit Price');
    // The page beneath shows it.
    await page.see('₦55');
    await screen.findByDisplayValue('55', {}, { timeout: 5000 });
  },
);
