import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import type { PaginatedPage } from '@/records/page';
import type { ProductListItem } from '@/records/product';

type ProductPage = PaginatedPage<ProductListItem>;

/** Changes the products of a store, which lie in the cache page by page, where they have been loaded. */
function changePages(cache: QueryClient, storeId: number, change: (page: ProductPage) => ProductPage) {
  cache.setQueryData<InfiniteData<ProductPage>>(
    queryKeys.store.products(storeId),
    (known) => known && { ...known, pages: known.pages.map(change) },
  );
}

export const renewPage = (cache: QueryClient, storeId: number, fresh: ProductPage) =>
  changePages(cache, storeId, (known) => (known.page === fresh.page ? fresh : known));

export const dropProduct = (cache: QueryClient, storeId: number, id: number) =>
  changePages(cache, storeId, (known) => ({ ...known, results: known.results.filter((product) => product.id !== id) }));
