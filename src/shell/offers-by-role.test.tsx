import { screen, waitFor } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { HomePage } from '@/home/home-page';
import { Store } from '@/pos/till/till-page';
import { ProductDetailsPage } from '@/products/details/product-details-page';
import { StoreIndexScreen } from '@/stores/store-profile/store-profile';
import { createBackend, openPage } from '@/testing/open-page';

/** A store without products shows how to begin. */
function withoutProducts() {
  const backend = createBackend();
  const { products } = backend.data;
  for (const { id } of products.all()) products.update(id, { archived_at: '2026-01-01T00:00:00.000Z' });
  return backend;
}

test.each<[string, ComponentType, loaded: string | RegExp, manager: string[], start?: typeof createBackend]>([
  ['Home', HomePage, /^\d\d+$/, ['Add Product'], withoutProducts],
  ['the till', Store, 'No products to sell', ['Add Product'], withoutProducts],
  ['a product', ProductDetailsPage, 'Variants', ['Edit product', 'Archive']],
  ['the store', StoreIndexScreen, 'Main', ['products']],
])('%s lets a manager change products, but not a user who may only see them', async (...row) => {
  const [, Page, loaded, ofManager, start = createBackend] = row;
  const offers = () =>
    screen.queryAllByText(/^(Add Product|Edit product|Archive|Delete|products)$/).map(({ props }) => props.children);
  for (const [as, expected] of [
    ['manager', ofManager],
    ['cashier', []],
  ] as const) {
    const page = await openPage(Page, { as, backend: start(), params: { productId: 20_001 } });
    await page.see(loaded);
    await waitFor(() => expect([...new Set(offers())]).toEqual(expected));
  }
});
