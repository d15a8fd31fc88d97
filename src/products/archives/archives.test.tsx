import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { ArchivedProductDetailPage } from './archived-product-page';
import { formatArchiveDate } from './archived-record';
import { ArchivedVariantDetailPage } from './archived-variant-page';
import { ProductArchivesPage } from './archives-page';

/** A store with an archived product, and an archived variant of another product. */
function withArchives() {
  const backend = createBackend();
  const { products, variants } = backend.data;
  const product = products.find(({ title }) => title === 'Cotton bed sheets');
  const variant = variants.find(({ archived_at }) => Boolean(archived_at));
  if (!product || !variant) throw new Error('The demo business has changed');
  products.update(product.id, { archived_at: '2026-11-02T09:00:00Z', archive_reason: 'Out of season' });
  return { backend, product, variant };
}

test('archived products and variants are listed apart, and open', async () => {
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

test('an invalid store id shows no archives', async () => {
  const page = await openPage(ProductArchivesPage, { as: 'manager', params: { storeId: 'abc' } });
  await page.see('Select a store to view its archives.');
  expect(page.asked().filter((call) => call.includes('archives'))).toEqual([]);
});

test('a restored product opens its page', async () => {
  const { backend, product } = withArchives();
  const params = { productId: product.id };
  const { see, press, path } = await openPage(ArchivedProductDetailPage, { as: 'manager', backend, params });
  await see('Variants retained with this product');
  await press('Restore product');
  await see('Product restored successfully.');
  expect(path()).toBe(`/org/manager/product/${product.id}`);
  expect(product.archived_at).toBeNull();
});

test('a variant is restored once its product is', async () => {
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

test('an archive time that is no date is shown as received', () => {
  expect([null, '', 'last week'].map(formatArchiveDate)).toEqual([
    'Archive date unavailable',
    'Archive date unavailable',
    'last week',
  ]);
  expect(formatArchiveDate('2026-11-02T12:00:00Z')).toMatch(/2026/);
});
