import type { QueryClient } from '@tanstack/react-query';
import { changePages } from '@/core/cache/paged-list';
import { queryKeys } from '@/core/cache/query-keys';
import type { ProductDetails, ProductListItem } from '@/records/product';

const changeProducts = (
  cache: QueryClient,
  storeId: number,
  id: number,
  change: (product: ProductListItem) => ProductListItem[],
) =>
  changePages<ProductListItem>(cache, queryKeys.store.products(storeId), (known) => ({
    ...known,
    results: known.results.flatMap((product) => (product.id === id ? change(product) : [product])),
  }));

export const dropProduct = (cache: QueryClient, storeId: number, id: number) =>
  changeProducts(cache, storeId, id, () => []);

/** Updates a product in the list of its store. A long list may take minutes to load again. */
export function updateListedProduct(cache: QueryClient, storeId: number, id: number, fresh: ProductDetails) {
  const { title, image, variants_count, units_available, low_stock_variants, can_delete } = fresh;
  const figures = { title, image, variants_count, units_available, low_stock_variants, can_delete };
  changeProducts(cache, storeId, id, (product) => [{ ...product, ...figures }]);
}
