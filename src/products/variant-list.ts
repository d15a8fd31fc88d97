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

/** Changes the list where there is one: a list made from one change alone would pass for the whole. */
export function changeVariants(cache: QueryClient, productId: number, change: (variants: Variant[]) => Variant[]) {
  cache.setQueryData<CachedVariants>(queryKeys.product.variants(productId), (cached) => {
    if (!cached) return cached;
    const list = change(readVariantList(cached));
    return Array.isArray(cached) ? list : { ...cached, results: list };
  });
}

/** Puts the saved variant in its place, or at the end if it is new. */
export const mergeSavedVariant = (cache: QueryClient, productId: number, saved: Variant) =>
  changeVariants(cache, productId, (variants) => withSaved(variants, saved));
