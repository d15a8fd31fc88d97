import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ListedVariant } from '@/records/variant';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { Store } from './till-page';

/** A shop with few things: a test draws every row. */
const openTill = () => openPage(Store, { as: 'cashier', backend: createBackend({ variants: 30 }) });

test('the list is read again when the seller comes back to the tab', async () => {
  const backend = createBackend({ variants: 30 });
  const { press, see } = await openApp('/org/pos', { as: 'cashier', backend });
  await see('Beaded sandals');
  for (const { id, price } of backend.data.variants.all()) {
    backend.data.variants.update(id, { price: { ...price, initial: 77_777 } });
  }
  const { now } = Date;
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => now() + 7_200_000);
  await press('Home');
  await press('Sell');
  await see(/77,777/);
  clock.mockRestore();
});

test('a variant is found by any part of its names and codes on the phone, and opened', async () => {
  const page = await openTill();
  const typeInField = async (text: string) => {
    await fireEvent(await screen.findByLabelText('Search products'), 'focus');
    await page.type('Search products', text);
  };
  await typeInField('nothing like it');
  await page.see('No matching variants');
  await typeInField(' 6150000300144 ');
  await page.press('Beaded sandals - 41');
  expect(page.path()).toBe('/org/pos/30014');
  expect(page.asked().filter((call) => /search=/.test(call))).toEqual([]);
});

test('the Enter key, as a hand scanner sends it after its code, opens the only hit', async () => {
  const page = await openTill();
  const field = await screen.findByLabelText('Search products');
  await fireEvent(field, 'focus');
  await fireEvent.changeText(field, '61500003001');
  await page.see(/^Beaded sandals - 41/);
  await fireEvent(field, 'submitEditing');
  expect(page.path()).toBe('/page');
  await fireEvent.changeText(field, '6150000300144');
  await fireEvent(field, 'submitEditing');
  await waitFor(() => expect(page.path()).toBe('/org/pos/30014'));
});

test('variants can be sold though the lists leave out price and stock', async () => {
  const backend = createBackend({ variants: 30 });
  const fetch: typeof backend.fetch = async (input, init) => {
    const reply = await backend.fetch(input, init);
    const name = ({ id, title, label, product_title, barcode, sku }: ListedVariant) => ({
      id,
      title,
      label,
      product_title,
      barcode,
      sku,
    });
    if (/variants\/store\//.test(String(input))) return Response.json((await reply.json()).map(name));
    if (!/variants\/pos\//.test(String(input))) return reply;
    const { results, ...page } = await reply.json();
    return Response.json({ ...page, results: results.map(name) });
  };
  const page = await openPage(Store, { as: 'cashier', backend: { ...backend, fetch } });
  expect((await screen.findAllByText(/ • Out of Stock$/)).length).toBeGreaterThan(0);
  await page.type('Search products', '6150000300144');
  await page.press(/^Beaded sandals - 41/);
  expect(page.path()).toBe('/org/pos/30014');
});

test('a scanned code asks how many and is sold, an unknown one says so', async () => {
  const page = await openApp('/org/pos', { as: 'cashier', backend: createBackend({ variants: 30 }) });
  page.device.permission('camera', 'granted');
  await page.press('Scan a barcode');
  await page.see('Align the product barcode inside the camera frame.');
  page.device.scan('0000');
  await page.see('Product not found for this barcode. Try again or try another product.');
  await page.press('Resume');
  await page.see('Align the product barcode inside the camera frame.');
  page.device.scan('6150000300144');
  await page.see('Scan Result');
  await page.see('Beaded sandals - 41');
  await page.press('More Quantity');
  await page.press('Open Variant Sale Page');
  for (const button of ['Sell now', 'Skip', 'Continue', 'Complete Sale']) await page.press(button);
  await page.see('Sale successful');
  expect(page.backend.data.sales.all().at(-1)?.items).toMatchObject([{ variant: 30_014, quantity: 1 }]);
});

test('a code is looked up again at each scan', async () => {
  const backend = createBackend();
  const page = await openPage(Store, { as: 'cashier', backend });
  page.device.permission('camera', 'granted');
  const code = '6150000300144';
  await page.press('Scan a barcode');
  await page.see('Align the product barcode inside the camera frame.');
  page.device.scan(code);
  await page.see('Beaded sandals - 41');
  await page.press('Open Variant Sale Page');
  backend.data.variants.update(30_014, { barcode: '' });
  backend.data.variants.update(30_001, { barcode: code });
  await page.press('Scan a barcode');
  await page.see('Align the product barcode inside the camera frame.');
  page.device.scan(code);
  await page.see('Ankara maxi dress - S');
});

test.each([
  ['', false],
  [' and opened again', true],
])('a lookup that ends after the scanner was closed%s opens nothing', async (_, isReopened) => {
  const page = await openTill();
  page.device.permission('camera', 'granted');
  const release = page.holdReplies('/variants/lookup/6150000300144/');
  await page.press('Scan a barcode');
  await page.see('Align the product barcode inside the camera frame.');
  page.device.scan('6150000300144');
  await page.see('Looking up product...');
  await page.press('Close');
  // For another code.
  if (isReopened) await page.press('Scan a barcode');
  release();
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(screen.queryByText('Scan Result')).toBeNull();
});

test('a filter loads all pages, and stops at a failed one until the user tries again', async () => {
  const backend = createBackend();
  let isDown = true;
  let refusals = 0;
  const fetch: typeof backend.fetch = async (input, init) => {
    if (!isDown || !/page=2&limit=100/.test(String(input))) return backend.fetch(input, init);
    refusals += 1;
    return Response.json({ detail: 'Not now.' }, { status: 404 });
  };
  const page = await openPage(Store, { as: 'cashier', backend: { ...backend, fetch } });
  await page.press('Low stock');
  await page.see('The next rows could not be loaded.');
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(refusals).toBe(1);
  isDown = false;
  await page.press('Try again');
  // This variant is on the second page.
  await page.see(/^S, Navy • Available/);
});

test.each([
  ['cashier', false],
  ['manager', true],
] as const)('an empty till offers a %s to add a product: %p', async (as, isOffered) => {
  const backend = createBackend({ variants: 30 });
  backend.data.shelves.clear();
  const page = await openPage(Store, { as, backend });
  await page.see('No products to sell');
  expect(screen.queryByText('Add Product') !== null).toBe(isOffered);
});
