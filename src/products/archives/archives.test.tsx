import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { createBackend, openPage } from '@/testing/open-page';
import { formatArchiveDate } from './archive-date';
import { ArchivedProductDetailPage } from './archived-product-page';
import { ArchivedVariantDetailPage } from './archived-variant-page';
import { ProductArchivesPage } from './archives-page';

/** A store that has put away a product, and a variant of another. */
function withArchives() {
  const backend = createBackend();
  const { products, variants } = backend.data;
  const product = products.find(({ title }) => title === 'Cotton bed sheets');
  const variant = variants.find(({ archived_at }) => Boolean(archived_at));
  if (!product || !variant) throw new Error('The demo business has changed');
  products.update(product.id, { archived_at: '2026-11-02T09:00:00Z', archive_reason: 'Out of season' });
  return { backend, product, variant };
}

test('what was put away is found under its kind, and opens', async () => {
  const { backend, product } = withArchives();
  const { see, press, path } = await openPage(ProductArchivesPage, { as: 'manager', backend });
  await see('Variants (1)');
  await see('Reason: Out of season');
  await press('Variants (1)');
  await see('Travel mug Blue');
  expect(screen.queryByText('Cotton bed sheets')).toBeNull();
  await press('Products (1)');
  await press(/Cotton bed sheets/);
  expect(path()).toBe(`/org/manager/product/archives/${product.id}`);
});

test('an address that names no store does not show the archives of another', async () => {
  const page = await openPage(ProductArchivesPage, { as: 'manager', params: { storeId: 'abc' } });
  await page.see('Select a store to view its archives.');
  expect(page.asked().filter((call) => call.includes('archives'))).toEqual([]);
});

test('a product comes back with its variants though no answer does, and its page opens', async () => {
  const { backend, product } = withArchives();
  const params = { productId: product.id };
  const { see, press, path } = await openPage(ArchivedProductDetailPage, { as: 'manager', backend, params });
  await see('Variants retained with this product');
  backend.setFaults([{ method: 'POST', path: '/stores/*/products/*/restore/', drop: 'reply', times: 1 }]);
  await press('Restore product');
  await see('Product restored successfully.');
  expect(path()).toBe(`/org/manager/product/${product.id}`);
  expect(product.archived_at).toBeNull();
});

test('whoever brings back a product that a colleague has entered anew is asked before there are two', async () => {
  const { backend, product } = withArchives();
  const { id: _, ...values } = product;
  backend.data.products.insert({ ...values, archived_at: null });
  const params = { productId: product.id };
  const { see, press } = await openPage(ArchivedProductDetailPage, { as: 'manager', backend, params });
  await press('Restore product');
  await see('In the store already');
  await press('Cancel');
  expect(product.archived_at).not.toBeNull();
  await press('Restore product');
  await press('Go on');
  await see('Product restored successfully.');
});

test('a product that comes back late leads nobody away from where they have gone', async () => {
  const { backend, product } = withArchives();
  const params = { productId: product.id };
  const page = await openPage(ArchivedProductDetailPage, { as: 'manager', backend, params });
  await page.see('Variants retained with this product');
  const release = page.holdReplies('/restore/');
  await page.press('Restore product');
  await act(async () => router.navigate(APP_ROUTES.orgCustomers));
  release();
  await page.see(/: Product restored successfully\.$/);
  expect(page.path()).toBe(APP_ROUTES.orgCustomers);
});

test('a variant stays put away while its product is', async () => {
  const { backend, variant } = withArchives();
  backend.data.products.update(variant.product, { archived_at: '2026-11-02T09:00:00Z' });
  const params = { variantId: variant.id };
  const { see, press, path } = await openPage(ArchivedVariantDetailPage, { as: 'manager', backend, params });
  await see('No longer made');
  await press('Restore variant');
  await see('Restore its parent product first.');
  expect(variant.archived_at).not.toBeNull();

  backend.data.products.update(variant.product, { archived_at: null });
  await press('Restore variant');
  await see('Variant restored successfully.');
  await waitFor(() => expect(path()).toBe('/org/manager/product/archives'));
});

test('what a colleague has brought back meanwhile is back', async () => {
  const { backend, variant } = withArchives();
  const params = { variantId: variant.id };
  const { see, press, path } = await openPage(ArchivedVariantDetailPage, { as: 'manager', backend, params });
  await see('No longer made');
  backend.data.variants.update(variant.id, { archived_at: null });
  await press('Restore variant');
  await see('Variant restored successfully.');
  await waitFor(() => expect(path()).toBe('/org/manager/product/archives'));
});

test('what a colleague has brought back and deleted meanwhile is not called restored', async () => {
  const { backend, product } = withArchives();
  const params = { productId: product.id };
  const { see, press, path } = await openPage(ArchivedProductDetailPage, { as: 'manager', backend, params });
  await see('Variants retained with this product');
  backend.data.products.remove(product.id);
  await press('Restore product');
  await see('Restore failed');
  expect(screen.queryByText('Product restored successfully.')).toBeNull();
  expect(path()).toBe('/page');
});

test('a time that is none is shown as it came', () => {
  expect([null, '', 'last week'].map(formatArchiveDate)).toEqual([
    'Archive date unavailable',
    'Archive date unavailable',
    'last week',
  ]);
  expect(formatArchiveDate('2026-11-02T12:00:00Z')).toMatch(/2026/);
});
