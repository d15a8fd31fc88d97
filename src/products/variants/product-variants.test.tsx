import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { configureReanimatedLogger, ReanimatedLogLevel } from 'react-native-reanimated';
import { createBackend, openPage } from '@/testing/open-page';
import type { ProductRow, VariantRow } from '../../../dev-backend/products/rows';
import { ProductVariantsPage } from './product-variants-page';

const DRESS = 20_001;
const [SMALL, MEDIUM] = [30_001, 30_002];

// Rows really move here: the router's mocks leave out all animations.
jest.mock('react-native-reanimated/mock', () => jest.requireActual('react-native-reanimated'));

// It misses the scrolling page, which tests don't have either.
configureReanimatedLogger({ level: ReanimatedLogLevel.error });

async function open(product: Partial<ProductRow> = {}) {
  const backend = createBackend();
  backend.data.products.update(DRESS, product);
  const page = await openPage(ProductVariantsPage, { as: 'manager', backend, params: { productId: DRESS } });
  return { ...page, data: backend.data };
}

/** Enters a new variant of this size, all but the press that saves it. */
async function enter({ press, type }: Awaited<ReturnType<typeof open>>, size: string, units: string) {
  await press('Add new variant');
  await press('Custom size');
  await type(/^Custom size value/, size);
  await press('Continue');
  await type('Variant quantity', units);
  await press('Continue');
  await type(/^Cost price/, '2000');
  await type(/^Final price/, '3000');
  await type(/^Initial price/, '3500');
}

test('a variant that got no answer is shown, whatever a colleague has made of it since', async () => {
  const page = await open();
  const { press, see, backend, data } = page;
  const made = () => data.variants.where('product', DRESS).filter(({ size }) => size === 'custom');
  await enter(page, '38', '40');
  backend.setFaults([
    { method: 'POST', path: '/products/*/variants/', drop: 'reply', times: 1 },
    { method: 'GET', path: '/stores/*/products/*/details/', times: 1 },
    { method: 'GET', path: '/stores/**', drop: 'request' },
    { method: 'GET', path: '/products/**', drop: 'request' },
  ]);
  await press('Save variant');
  await see(/^No answer came/);
  backend.setFaults([]);
  data.variants.update(made()[0]?.id ?? 0, { custom: { size: '39' } });
  await press('Save variant');
  await see(/ Ankara maxi dress 39, 40 in stock$/);
  await press('Yes');
  await see('Size: 39');
  expect(made()).toHaveLength(1);

  await enter(page, '38', '45');
  await press('Save variant');
  await see('Variant saved');
  expect(made()).toHaveLength(2);
});

test('goods that are entered for a product which a colleague has just archived do not vanish with it', async () => {
  const page = await open();
  const { press, see, data } = page;
  await enter(page, '38', '40');
  data.products.update(DRESS, { archived_at: new Date().toISOString() });
  await press('Save variant');
  await see(/archives/);
  expect(data.variants.where('product', DRESS).filter(({ size }) => size === 'custom')).toEqual([]);
});

test('a variant comes in with its first stock, once', async () => {
  const { press, type, see, backend, data } = await open();
  await press('Add new variant');
  await press('Continue');
  await see('Variant size is required.');
  await press('Custom size');
  await press('Continue');
  await see('Custom size value is required.');
  await type(/^Custom size value/, '38');
  await see('size: 38');
  await press('Continue');
  await press('Continue');
  await see('Variant quantity must be at least 1.');
  await type('Variant quantity', '2.5');
  await press('Continue');
  await see('Enter a whole number.');
  await type('Variant quantity', '12');
  await press('Continue');
  await type(/^Cost price/, '2000');
  await type(/^Final price/, '1999');
  await type(/^Initial price/, '3500');
  await press('Save variant');
  await see('Final price cannot be less than cost price.');
  await type(/^Final price/, '3000');
  backend.setFaults([{ method: 'POST', path: '/products/*/variants/', drop: 'reply', times: 1 }]);
  await press('Save variant');
  await press('Yes');

  const made = data.variants.where('product', DRESS).filter(({ custom }) => custom.size === '38');
  expect(made).toEqual([expect.objectContaining({ price: { cost: 2000, initial: 3500, final: 3000 } })]);
  expect(data.movements.where('variant', made[0]?.id ?? 0)).toHaveLength(1);
  await see('Size: 38');
});

test('a fixed price that was calculated can be corrected', async () => {
  const { press, type, see, data } = await open({
    price_type: 'fixed',
    use_price_calculator: true,
    price_calculator: { initial: 0, final: 1.5 },
  });
  const made = () => data.variants.where('product', DRESS).filter(({ size }) => size === '2xlg');
  await press('Add new variant');
  await press('2XLG');
  await press('Continue');
  await type('Variant quantity', '12');
  await press('Continue');
  await type(/^Cost price/, '1000');
  await press('Calculate prices');
  await type(/^Final price/, '1800');
  await press('Save variant');
  await see('Variant saved');
  expect(made()).toEqual([expect.objectContaining({ price: { cost: 1000, initial: 1800, final: 1800 } })]);
});

test('a new variant is not priced by a calculator that a colleague has changed since', async () => {
  const price_calculator = { initial: 1.5, final: 1.2 };
  const page = await open({ price_type: 'variable', use_price_calculator: true, price_calculator });
  const { press, see, data } = page;
  const made = () => data.variants.where('product', DRESS).filter(({ size }) => size === 'custom');
  await enter(page, '38', '12');
  await press('Calculate prices');
  data.products.update(DRESS, { price_calculator: { initial: 3, final: 2 } });
  await press('Save variant');
  await see('The price calculator was changed meanwhile. Look at the prices again.');
  expect(made()).toEqual([]);
  await press('Calculate prices');
  await press('Save variant');
  await see('Variant saved');
  expect(made()).toMatchObject([{ price: { cost: 2000, initial: 6000, final: 4000 } }]);
});

test('what stands in the form while a variant is being saved is what is saved', async () => {
  const price_calculator = { initial: 2, final: 1.5 };
  const page = await open({ price_type: 'variable', use_price_calculator: true, price_calculator });
  await enter(page, '3XL', '12');
  const arrive = page.holdCall({ method: 'POST', path: '/products/*/variants/' });
  await page.press('Save variant');
  await waitFor(() => expect(page.asked().at(-1)).toMatch(/^POST .*variants/));
  await page.press('Calculate prices');
  const shown = screen.getByLabelText(/^Initial price/).props.value;
  arrive();
  await page.see('Variant saved');
  const made = page.data.variants.where('product', DRESS).at(-1);
  expect([shown, made?.price.initial]).toEqual(['3,500.00', 3500]);
});

test('a new variant can be given what a colleague has made its product differ by since', async () => {
  const page = await open();
  const { press, see, data } = page;
  await enter(page, '38', '12');
  data.products.update(DRESS, { attributes: ['size', 'color'] });
  await press('Save variant');
  await see('Variant not saved');
  await see('Pick your color');
});

test('what the product has already is neither added nor made of another variant, and the size can be corrected', async () => {
  const page = await open();
  const { press, see, data } = page;
  const sizes = () => data.variants.where('product', DRESS).map(({ size }) => size);
  const before = sizes();
  await enter(page, ' m ', '12');
  await press('Save variant');
  await see('Variant not saved');
  await see('Ankara maxi dress M is in the store already.');
  await press('2XLG');
  await press('Continue');
  await press('Continue');
  await press('Save variant');
  await see('Variant saved');
  expect(sizes()).toEqual([...before, '2xlg']);

  data.variants.update(SMALL, { archived_at: new Date().toISOString() });
  await press(/^Size: md/);
  await press('SM');
  await press('Continue');
  await press('Save variant');
  await see('Variant not saved');
  await see('Ankara maxi dress S is in the archives. Restore it there.');
  await press('XS');
  await press('Continue');
  await press('Save variant');
  await waitFor(() => expect(data.variants.get(MEDIUM)?.size).toBe('xs'));
});

test('the page counts what lies in its own store, and first stock goes there', async () => {
  const backend = createBackend();
  const { data } = backend;
  const product = data.products.find(({ title }) => title === 'Carved wall mask')?.id ?? 0;
  const variant = data.variants.find((row) => row.product === product)?.id ?? 0;
  data.shelves.insert({ variant, store: 101, low_stock_threshold: 0, backorder_allowed: false });
  const { see, press } = await openPage(ProductVariantsPage, {
    as: 'manager',
    backend,
    params: { productId: product, storeId: 102 },
  });
  const inAnnex = data.movements
    .where('variant', variant)
    .reduce((sum, movement) => sum + (movement.store === 102 ? movement.on_hand : 0), 0);
  await see(new RegExp(`^Quantity: ${inAnnex} `));
  await press('Add new variant');
  await see(/^You're about to switch to this store Annex/);
});

test('a variant keeps what others change meanwhile, and its price is not sent', async () => {
  const { press, type, see, data, asked } = await open();
  await press(/^Size: md/);
  await press('Continue');
  await type('Barcode number', '0042');
  const others = { price: { cost: 1, initial: 3, final: 2 }, color: 'Navy' };
  data.variants.update(MEDIUM, others);
  await press('Save variant');
  await see('Variant saved');
  expect(data.variants.get(MEDIUM)).toMatchObject({ ...others, barcode: '0042' });
  expect(asked().filter((call) => call.endsWith('/price/'))).toEqual([]);
});

test('what somebody else has put into an earlier step shows where the variant is saved', async () => {
  const { press, see, data } = await open();
  await press(/^Size: md/);
  await press('2XLG');
  await press('Continue');
  data.variants.update(MEDIUM, { size: 'xs' });
  await press('Save variant');
  await see('By now this is “XS”. Save again to keep yours.');
  await press('Save variant');
  await see('Variant saved');
  expect(data.variants.get(MEDIUM)?.size).toBe('2xlg');
});

test('several moves are saved as one, and a refused order goes back by one move', async () => {
  const { see, backend, asked } = await open();
  await see('Total variants: 4');
  const order = () =>
    screen
      .getAllByLabelText(/^Place of/)
      .map((handle) => handle.props['aria-label'].split(' ').at(-1))
      .join(' ');
  const reorders = () => asked().filter((call) => call.endsWith('/reorder/')).length;
  // As a screen reader does it, since tests have no fingers to drag with.
  const move = async (size: string, actionName: 'increment' | 'decrement', moved: string) => {
    const handle = screen.getByLabelText(`Place of size: ${size}`);
    await fireEvent(handle, 'accessibilityAction', { nativeEvent: { actionName } });
    await waitFor(() => expect(order()).toBe(moved));
  };

  await move('sm', 'increment', 'sm md lg xlg');
  backend.setFaults([{ method: 'POST', path: '/products/*/variants/reorder/', status: 403, times: 1 }]);
  await move('sm', 'decrement', 'md sm lg xlg');
  await move('xlg', 'increment', 'md sm xlg lg');
  await see('Failed to save variant order');
  expect(order()).toBe('md sm lg xlg');
  expect(reorders()).toBe(1);

  await move('lg', 'increment', 'md lg sm xlg');
  await see('Variant order saved');
  expect(order()).toBe('md lg sm xlg');
  expect(reorders()).toBe(2);
});

test('what is moved while the last order is being saved is saved after it', async () => {
  const { see, holdCall, data, asked } = await open();
  await see('Total variants: 4');
  const move = (size: string, actionName: string) =>
    fireEvent(screen.getByLabelText(`Place of size: ${size}`), 'accessibilityAction', { nativeEvent: { actionName } });
  const reorders = () => asked().filter((call) => call.endsWith('/reorder/'));
  const sizes = () =>
    data.variants
      .where('product', DRESS)
      .toSorted((a, b) => a.position - b.position)
      .map(({ size }) => size);
  const release = holdCall({ method: 'POST', path: '/products/*/variants/reorder/' });
  await move('sm', 'decrement');
  await waitFor(() => expect(reorders()).toHaveLength(1), { timeout: 5000 });
  await move('xlg', 'increment');
  await new Promise((resolve) => setTimeout(resolve, 3300));
  expect(reorders()).toHaveLength(1);
  release();
  await waitFor(() => expect(sizes()).toEqual(['md', 'sm', 'xlg', 'lg']), { timeout: 5000 });
});

test('an order that somebody else has changed meanwhile is not put back', async () => {
  const { see, data } = await open();
  await see('Total variants: 4');
  const positions = () => data.variants.where('product', DRESS).map(({ position }) => position);
  const handle = screen.getByLabelText('Place of size: sm');
  await fireEvent(handle, 'accessibilityAction', { nativeEvent: { actionName: 'decrement' } });
  for (const [place, variant] of [...data.variants.where('product', DRESS)].reverse().entries())
    variant.position = place;
  const theirs = positions();
  await see('Somebody else has just changed this list. Look at it again.');
  await waitFor(() => expect(screen.getAllByLabelText(/^Place of/)[0]?.props['aria-label']).toBe('Place of size: xlg'));
  expect(positions()).toEqual(theirs);
});

test('attributes that would take values with them are asked about, and saved before anything is added', async () => {
  const { press, see, data, path } = await open();
  await press('Remove Size (e.g. sm, md, lg)');
  await press('Cancel');
  await press(/^Product attributes/);
  await press(/^Color/);
  await press('Close');
  await press('Add new variant');
  await see('Please save attributes changes first');
  await see('Size: sm, color: -');
  const here = path();
  await press('Previous');
  await press('Cancel');
  expect(path()).toBe(here);
  data.products.update(DRESS, { title: 'Ankara gown', attributes: ['size', 'weight'] });
  await press('Save changes');
  await see('Product attributes saved');
  expect(data.products.get(DRESS)).toMatchObject({ title: 'Ankara gown', attributes: ['size', 'weight', 'color'] });
  expect(data.variants.get(SMALL)?.size).toBe('sm');
});

test('whoever drops an attribute hears of the variants that a colleague has added to it since', async () => {
  const backend = createBackend();
  const { data } = backend;
  const { id: _, ...dress } = data.products.get(DRESS) as ProductRow;
  const product = data.products.insert({ ...dress, attributes: ['size', 'color'] }).id;
  const { press, see } = await openPage(ProductVariantsPage, {
    as: 'manager',
    backend,
    params: { productId: product },
  });
  await press('Remove Color (e.g. red, green)');
  const { id: __, ...small } = data.variants.get(SMALL) as VariantRow;
  const added = data.variants.insert({ ...small, product, color: 'Red' }).id;
  await press('Save changes');
  await see(/^By now this product has 1 variant\./);
  await see('Total variants: 1');
  expect(data.variants.get(added)?.color).toBe('Red');
  await press('Save changes');
  await see('Product attributes saved');
  expect(data.products.get(product)?.attributes).toEqual(['size']);
});
