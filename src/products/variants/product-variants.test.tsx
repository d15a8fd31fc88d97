import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { configureReanimatedLogger, ReanimatedLogLevel } from 'react-native-reanimated';
import { createBackend, openPage } from '@/testing/open-page';
import type { ProductRow } from '../../../dev-backend/products/rows';
import { ProductVariantsPage } from './product-variants-page';

const DRESS = 20_001;
const [SMALL, MEDIUM] = [30_001, 30_002];

// Rows really move here: the router's mocks leave out all animations.
jest.mock('react-native-reanimated/mock', () => jest.requireActual('react-native-reanimated'));

// The list warns that tests have no scrolling page.
configureReanimatedLogger({ level: ReanimatedLogLevel.error });

async function open(product: Partial<ProductRow> = {}) {
  const backend = createBackend();
  backend.data.products.update(DRESS, product);
  const page = await openPage(ProductVariantsPage, { as: 'manager', backend, params: { productId: DRESS } });
  return { ...page, data: backend.data };
}

test('a new variant with its first stock counts once after a lost answer', async () => {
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
  // The call is sent once more by itself: both answers get lost.
  backend.setFaults([{ method: 'POST', path: '/products/*/variants/', drop: 'reply', times: 2 }]);
  await press('Save variant');
  await see('No answer came, so this may or may not have been saved. Press again: it counts only once.');
  await press('Save variant');
  await see('Variant saved');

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

test('a refused size can be corrected, and an edit sends nothing else', async () => {
  const { press, see, data } = await open();
  await press(/^Size: md/);
  await press('SM');
  await press('Continue');
  const others = { price: { cost: 1, initial: 3, final: 2 }, barcode: '0042' };
  data.variants.update(MEDIUM, others);
  await press('Save variant');
  await see('Variant not saved');
  await see('Ankara maxi dress S is in the store already.');
  await press('Go back');
  await press('XS');
  await press('Continue');
  await press('Save variant');
  await see('Variant saved');
  expect(data.variants.get(MEDIUM)).toMatchObject({ ...others, size: 'xs' });
});

test('the first stock of a new variant goes to the store of the page', async () => {
  const backend = createBackend();
  const productId = backend.data.products.find(({ title }) => title === 'Carved wall mask')?.id;
  const params = { productId, storeId: 102 };
  const { see, press } = await openPage(ProductVariantsPage, { as: 'owner', backend, params });
  await press('Add new variant');
  await see(/^You're about to switch to this store Annex/);
  await press('Switch');
  await see('Add New Variant');
});

test('several drags are saved with one call, and a refused order goes back by one drag', async () => {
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

test('removing an attribute is asked about, and attributes are saved before a variant is added', async () => {
  const { press, see, data } = await open();
  await press('Remove Size (e.g. sm, md, lg)');
  await press('Cancel');
  await press(/^Product attributes/);
  await press(/^Color/);
  await press('Close');
  await press('Add new variant');
  await see('Please save attributes changes first');
  await see('Size: sm, color: -');
  data.products.update(DRESS, { title: 'Ankara gown' });
  await press('Save changes');
  await see('Product attributes saved');
  expect(data.products.get(DRESS)).toMatchObject({ title: 'Ankara gown', attributes: ['size', 'color'] });
  expect(data.variants.get(SMALL)?.size).toBe('sm');
});
