import { screen, waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { useStore } from '@/stores/use-store';
import { createBackend, openPage } from '@/testing/open-page';
import { ProductDetailsPage } from './product-details-page';

/** A product with which nothing was done yet, in a store where the user is not working. */
async function open(as: 'owner' | 'manager' | 'cashier' = 'owner', Page = ProductDetailsPage) {
  const backend = createBackend();
  const { data } = backend;
  const productId = data.products.find(({ title }) => title === 'Carved wall mask')?.id ?? 0;
  data.products.update(productId, { title: 'carved_MASK' });
  const ids = data.variants.where('product', productId).map(({ id }) => id);
  for (const rows of [data.movements, data.batches]) rows.removeWhere(({ variant }) => ids.includes(variant));
  const page = await openPage(Page, { as, backend, params: { productId, storeId: 102 } });
  const variants = () => data.variants.where('product', productId).filter(({ archived_at }) => !archived_at);
  return { ...page, product: () => data.products.get(productId), variants };
}

test('a variant is copied once, into the store of its page, whatever becomes of the reply', async () => {
  const { press, doubleTap, see, backend, variants } = await open();
  backend.setFaults([{ method: 'POST', path: '/products/*/variants/*/duplicate/', drop: 'reply', times: 1 }]);
  await press('Actions for Large');
  await doubleTap('Duplicate variant');
  await press('Switch');
  await see(/ carved_MASK Large, 0 in stock$/);
  await press('Yes');
  expect(variants()).toHaveLength(3);
  expect(backend.data.shelves.all().at(-1)?.store).toBe(102);
  await see('3');
});

test('of two variants that are copied on a slow line neither is dropped without a word', async () => {
  const { press, see, backend, variants } = await open();
  await see('Large');
  let goOn = () => {};
  const until = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  backend.setFaults([{ method: 'GET', path: '/users/me/', until }]);
  for (const name of ['Large', 'Small']) {
    await press(`Actions for ${name}`);
    await press('Duplicate variant');
  }
  goOn();
  await press('Switch');
  await waitFor(() => expect(variants()).toHaveLength(4));
});

test('variants go, and the page follows until there is none', async () => {
  const { press, see, path, variants } = await open();
  await press('Actions for Large');
  await press('Archive variant');
  await press('Archive');
  await see('Variant archived.');
  expect(variants()).toHaveLength(1);
  await press('Actions for Small');
  await press('Delete variant');
  await press('Delete');
  await see('Variant deleted.');
  await see('No variants yet');
  await press('Add Variant');
  expect(path()).toBe('/org/manager/product/form/variants');
});

test('a product is archived once its name was typed, and its page is left', async () => {
  const { press, type, see, path, backend, product } = await open();
  await press('Archive');
  await press(/I understand/);
  await type('Type "Carved mask" to confirm', 'carved_mask');
  await press('Archive product');
  await type('Type "Carved mask" to confirm', ' CARVED mask ');
  const refusal = { status: 403, body: { detail: 'Only its owner may do this.' } };
  backend.setFaults([{ method: 'DELETE', path: '/stores/*/products/*/', times: 1, ...refusal }]);
  await press('Archive product');
  await see('Archive failed');
  await see('Only its owner may do this.');
  expect(product()?.archived_at).toBeNull();
  await press('Archive product');
  await see('Product moved to archives.');
  expect(product()?.archived_at).toBeTruthy();
  expect(path()).toBe('/org/manager/store/102');
});

test('what others have made of a product meanwhile is read before it goes', async () => {
  const { press, doubleTap, see, backend, product } = await open();
  await press('Delete');
  backend.data.products.update(product()?.id ?? 0, { title: 'Bronze mask' });
  await doubleTap('Delete');
  await see('By now “Bronze mask” has 2 variants and is out of stock.');
  expect(product()).toBeDefined();
  await press('Delete all the same');
  await see('Product deleted.');
});

test('goods that came beneath the window of its archiving are asked about', async () => {
  const { press, type, see, renew, backend, product, variants } = await open();
  const { movements } = backend.data;
  await press('Archive');
  await press(/I understand/);
  await type('Type "Carved mask" to confirm', 'carved mask');
  const { id: _, ...like } = movements.all()[0] as NonNullable<ReturnType<typeof movements.get>>;
  movements.insert({ ...like, store: 102, variant: variants()[0]?.id ?? 0, on_hand: 40 });
  await renew();
  await see('In Stock: 40');
  await press('Archive product');
  await see('By now “carved_MASK” has 2 variants and is in stock.');
  expect(product()?.archived_at).toBeNull();
  await press('Archive all the same');
  await see('Product moved to archives.');
});

test('a delivery that came while the last piece was being archived is asked about', async () => {
  const { press, type, see, renew, backend, product, variants } = await open();
  const { movements } = backend.data;
  const { id: _, ...like } = movements.all()[0] as NonNullable<ReturnType<typeof movements.get>>;
  const goods = { ...like, store: 102, variant: variants()[0]?.id ?? 0 };
  movements.insert({ ...goods, on_hand: 1 });
  await renew();
  await see('In Stock: 1');
  await press('Archive');
  await press(/I understand/);
  await type('Type "Carved mask" to confirm', 'carved mask');
  movements.insert({ ...goods, on_hand: 40 });
  await press('Archive product');
  await see('By now 41 are in stock, no longer 1.');
  expect(product()?.archived_at).toBeNull();
});

test('a deletion without an answer is not called a failure, and what is gone is not shown', async () => {
  const { press, see, backend, product } = await open();
  backend.setFaults([{ method: 'POST', path: '/stores/*/products/*/hard-delete/', drop: 'reply', times: 1 }]);
  await press('Delete');
  await press('Cancel');
  await press('Delete');
  await see('This permanently deletes the product because it has no business history.');
  await press('Delete');
  await see(/^No answer came/);
  await see('Failed to load product.');
  expect(product()).toBeUndefined();
});

test('who may only look finds nothing to press', async () => {
  const { press, see } = await openPage(ProductDetailsPage, { as: 'cashier', params: { productId: 20_001 } });
  await press('Actions for S');
  await see('Your role has no actions here');
  expect(screen.queryByText(/^(Edit product|Archive|Delete)/)).toBeNull();
});

test('who has moved to the store for one copy is not asked to move there for the next', async () => {
  const { press, see, holdCall, variants } = await open();
  await see('Large');
  const goOn = holdCall({ method: 'GET', path: '/users/me/' });
  for (const name of ['Large', 'Small']) {
    await press(`Actions for ${name}`);
    await press('Duplicate variant');
  }
  goOn();
  await press('Switch');
  await waitFor(() => expect(variants().length).toBeGreaterThan(2));
  expect(screen.queryByText('Switch Store')).toBeNull();
});

function WithWayToMain() {
  const { switchStore } = useStore();
  return (
    <>
      <Text onPress={() => void switchStore(101)}>Go to Main</Text>
      <ProductDetailsPage />
    </>
  );
}

test('what is still on its way is booked in the store that it was for, wherever its user goes meanwhile', async () => {
  const { press, see, holdCall, variants, asked } = await open('owner', WithWayToMain);
  await see('Large');
  const arrive = holdCall({ method: 'POST', path: '/products/*/variants/*/duplicate/' });
  await press('Actions for Large');
  await press('Duplicate variant');
  await press('Switch');
  await waitFor(() => expect(asked().at(-1)).toMatch(/duplicate/));
  await press('Go to Main');
  const moves = () => asked().filter((call) => call === 'POST /users/set_current_store/').length;
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(moves()).toBe(1);
  arrive();
  await waitFor(() => expect(moves()).toBe(2));
  expect(variants()).toHaveLength(3);
});
