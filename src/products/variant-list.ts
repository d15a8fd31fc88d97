import type { QueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { withSaved } from '@/core/formats/lists';
import type { Variant } from '@/records/variant';
import { readVariant } from './read-product';

/** A product's variants lie in the cache as the backend sent them: a bare list, or a page. */
type CachedVariants = Variant[] | { results?: unknown } | null | undefined;

export function readVariantList(cached: CachedVariants): Variant[] {
  const list = Array.isArray(cached) ? cached : cached?.results;
  return Array.isArray(list) ? list.map(readVariant) : [];
}

/** The cached value with another list in it. */
export function withList(cached: CachedVariants, list: Variant[]): CachedVariants {
  const isPage = cached && !Array.isArray(cached) && Array.isArray(cached.results);
  return isPage ? { ...cached, results: list } : list;
}

/** The saved variant in its place, or at the end when it is new. */
export const mergeSavedVariant = (cached: CachedVariants, saved: Variant): CachedVariants =>
  withList(cached, withSaved(readVariantList(cached), saved));

/** Changes the list where there is one: a list made from one change alone would pass for the whole. */
export function changeVariants(
  cache: QueryClient,
  productId: number,
  change: (list: CachedVariants) => CachedVariants,
) {
  cache.setQueryData<CachedVariants>(queryKeys.product.variants(productId), (cached) => cached && change(cached));
}

export const dropVariant = (cache: QueryClient, productId: number, id: number) =>
  changeVariants(cache, productId, (cached) =>
    withList(
      cached,
      readVariantList(cached).filter((entry) => entry.id !== id),
    ),
  );
