import { screen } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { ProductDetailsPage } from './product-details-page';

/** A product without a history, in a store where the user is not working. */
async function open() {
  const backend = createBackend();
  const { data } = backend;
  const productId = data.products.find(({ title }) => title === 'Carved wall mask')?.id ?? 0;
  data.products.update(productId, { title: 'CARVED_MASK' });
  const ids = data.variants.where('product', productId).map(({ id }) => id);
  for (const rows of [data.movements, data.batches]) rows.removeWhere(({ variant }) => ids.includes(variant));
  const page = await openPage(ProductDetailsPage, { as: 'owner', backend, params: { productId, storeId: 102 } });
  const variants = () => data.variants.where('product', productId).filter(({ archived_at }) => !archived_at);
  return { ...page, product: () => data.products.get(productId), variants };
}

test('a double tap copies a variant once', async () => {
  const { press, doubleTap, see, asked, variants } = await open();
  await press('Actions for Large');
  await doubleTap('Duplicate variant');
  await see('Variant duplicated.');
  expect(variants()).toHaveLength(3);
  expect(asked().filter((call) => call.endsWith('/duplicate/'))).toHaveLength(1);
});

test('archived and deleted variants leave the page', async () => {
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

test('a product is archived after its name is typed, and its page closes', async () => {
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

test('after a lost answer the page shows that the product is deleted', async () => {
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

test('without rights there are no actions', async () => {
  const { press, see } = await openPage(ProductDetailsPage, { as: 'cashier', params: { productId: 20_001 } });
  await press('Actions for S');
  await see('Your role has no actions here');
  expect(screen.queryByText(/^(Edit product|Archive|Delete)/)).toBeNull();
});
