import { QueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import type { ProductDetails, ProductListItem } from '@/records/product';
import { updateListedProduct } from './cached-products';

test('the figures of a product show in the list, which is still stale', () => {
  const cache = new QueryClient();
  const queryKey = queryKeys.store.products(1);
  const page = (...ids: number[]) => ({ results: ids.map((id) => ({ id, units_available: 12, price_min: 5 })) });
  cache.setQueryData(queryKey, { pages: [page(1, 2), page(3)], pageParams: [1, 2] }, { updatedAt: 7 });
  void cache.invalidateQueries({ queryKey });

  updateListedProduct(cache, 1, 3, { units_available: 52 } as ProductDetails);
  const pages = cache.getQueryData<{ pages: { results: ProductListItem[] }[] }>(queryKey)?.pages;
  const units = pages?.map(({ results }) => results.map(({ units_available }) => units_available));
  expect(units).toEqual([[12, 12], [52]]);
  expect(pages?.[1]?.results[0]?.price_min).toBe(5);
  expect(cache.getQueryState(queryKey)).toMatchObject({ isInvalidated: true, dataUpdatedAt: 7 });
  // Its timer would outlive the tests.
  cache.clear();
});
