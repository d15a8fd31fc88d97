import type { InfiniteData, QueryClient, QueryFilters, QueryKey } from '@tanstack/react-query';
import type { PaginatedPage } from '@/records/page';

type Pages<Item> = InfiniteData<PaginatedPage<Item>, unknown>;

/** Changes a loaded list. `updatedAt` stays, so that the list is reloaded as early as without the change. */
export function changeList<List>(cache: QueryClient, queryKey: QueryKey, change: (known: List) => List) {
  const before = cache.getQueryState(queryKey);
  const updatedAt = before?.dataUpdatedAt;
  cache.setQueryData<List>(queryKey, (known) => known && change(known), { updatedAt });
  if (before?.isInvalidated) void cache.invalidateQueries({ queryKey, exact: true, refetchType: 'none' });
}

/** Removes a deleted record from a loaded list at once, before the list is reloaded. */
export const dropRow = (cache: QueryClient, queryKey: QueryKey, id: unknown) =>
  changeList<{ id: unknown }[]>(cache, queryKey, (rows) => rows.filter((row) => row.id !== id));

export const changePages = <Item>(
  cache: QueryClient,
  queryKey: QueryKey,
  change: (page: PaginatedPage<Item>) => PaginatedPage<Item>,
) =>
  changeList<Pages<Item>>(cache, queryKey, (known) => ({
    ...known,
    pages: known.pages.map(change),
  }));

/**
 * Drops the later pages of long lists. A reload would load all of them, one after the other, before it shows a new
 * record on the first page.
 */
export const keepFirstPages = (cache: QueryClient, lists: QueryFilters) =>
  cache.setQueriesData<Partial<Pages<unknown>>>(
    lists,
    (known) => known?.pages && { ...known, pages: known.pages.slice(0, 1), pageParams: known.pageParams?.slice(0, 1) },
  );

type List<Item> = Item[] | { pages?: { results?: Item[] }[]; results?: Item[] } | null | undefined;

/** The rows of a list in the cache. */
export function cachedRows<Item>(list: List<Item>): Item[] {
  if (!list || Array.isArray(list)) return list ?? [];
  return list.pages?.flatMap(({ results }) => results ?? []) ?? list.results ?? [];
}
