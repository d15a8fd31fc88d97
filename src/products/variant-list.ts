import type { QueryClient } from '@tanstack/react-query';
import { withSaved } from '@/core/formats/lists';
import type { Variant } from '@/records/variant';
import { productKeys } from './queries';
import { readVariant } from './read-product';

/** The variants of a product as the backend sent them: a list, or a page with `results`. */
type CachedVariants = Variant[] | { results?: unknown } | null | undefined;

export function readVariantList(cached: CachedVariants): Variant[] {
  const list = Array.isArray(cached) ? cached : cached?.results;
  return Array.isArray(list) ? list.map(readVariant) : [];
}

/** Changes the cached list. Before it has loaded, nothing is added: one variant would look like the whole list. */
export function changeVariants(cache: QueryClient, productId: number, change: (variants: Variant[]) => Variant[]) {
  cache.setQueryData<CachedVariants>(productKeys.variants(productId), (cached) => {
    if (!cached) return cached;
    const list = change(readVariantList(cached));
    return Array.isArray(cached) ? list : { ...cached, results: list };
  });
}

/** Puts the saved variant in its place, or at the end if it is new. */
export const mergeSavedVariant = (cache: QueryClient, productId: number, saved: Variant) =>
  changeVariants(cache, productId, (variants) => withSaved(variants, saved));
