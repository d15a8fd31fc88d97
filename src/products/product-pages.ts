import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import type { PaginatedPage } from '@/records/page';
import type { ProductDetails, ProductListItem } from '@/records/product';

type ProductPage = PaginatedPage<ProductListItem>;

/** Changes the products of a store, which lie in the cache page by page, where they have been loaded. */
function changePages(cache: QueryClient, storeId: number, change: (page: ProductPage) => ProductPage) {
  const queryKey = queryKeys.store.products(storeId);
  const before = cache.getQueryState(queryKey);
  cache.setQueryData<InfiniteData<ProductPage>>(
    queryKey,
    (known) => known && { ...known, pages: known.pages.map(change) },
    { updatedAt: before?.dataUpdatedAt },
  );
  // The rest of the list is as old as it was.
  if (before?.isInvalidated) void cache.invalidateQueries({ queryKey, exact: true, refetchType: 'none' });
}

const changeProducts = (
  cache: QueryClient,
  storeId: number,
  id: number,
  change: (product: ProductListItem) => ProductListItem[],
) =>
  changePages(cache, storeId, (known) => ({
    ...known,
    results: known.results.flatMap((product) => (product.id === id ? change(product) : [product])),
  }));

export const renewPage = (cache: QueryClient, storeId: number, fresh: ProductPage) =>
  changePages(cache, storeId, (known) => (known.page === fresh.page ? fresh : known));

export const dropProduct = (cache: QueryClient, storeId: number, id: number) =>
  changeProducts(cache, storeId, id, () => []);

/** On a weak line a long list takes a while to come again: what a product's own page knows shows in it at once. */
export function renewProduct(cache: QueryClient, storeId: number, id: number, fresh: ProductDetails) {
  const { title, image, variants_count, units_available, low_stock_variants, can_delete } = fresh;
  const figures = { title, image, variants_count, units_available, low_stock_variants, can_delete };
  changeProducts(cache, storeId, id, (product) => [{ ...product, ...figures }]);
}
