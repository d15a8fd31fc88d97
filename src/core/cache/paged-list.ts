import type { InfiniteData, QueryClient, QueryFilters, QueryKey } from '@tanstack/react-query';
import type { PaginatedPage } from '@/records/page';

type Pages<Item> = InfiniteData<PaginatedPage<Item>, unknown>;

/** So many pages of a long list are loaded anew; those after them are let go, and come when somebody scrolls there. */
const RENEWED_PAGES = 10;

/** How many pages a refresh of this list asks for. Before there are any, it is the first. */
export const pagesToRenew = (cache: QueryClient, queryKey: QueryKey) =>
  Math.min(cache.getQueryData<Pages<unknown>>(queryKey)?.pages.length ?? 1, RENEWED_PAGES);

/** Changes a list that is known, which stays as old as it was, and as much in need of a refresh. */
export function changeList<List>(cache: QueryClient, queryKey: QueryKey, change: (known: List) => List) {
  const before = cache.getQueryState(queryKey);
  const updatedAt = before?.dataUpdatedAt;
  cache.setQueryData<List>(queryKey, (known) => known && change(known), { updatedAt });
  if (before?.isInvalidated) void cache.invalidateQueries({ queryKey, exact: true, refetchType: 'none' });
}

/** Takes what is gone off a list at once, however slow the line. */
export const dropRow = (cache: QueryClient, queryKey: QueryKey, id: unknown) =>
  changeList<{ id: unknown }[]>(cache, queryKey, (rows) => rows.filter((row) => row.id !== id));

export const changePages = <Item>(
  cache: QueryClient,
  queryKey: QueryKey,
  change: (page: PaginatedPage<Item>, param: unknown) => PaginatedPage<Item>,
) =>
  changeList<Pages<Item>>(cache, queryKey, (known) => ({
    ...known,
    pages: known.pages.map((page, index) => change(page, known.pageParams[index])),
  }));

type List<Item> = Item[] | { pages?: { results?: Item[] }[]; results?: Item[] } | null | undefined;

/** The rows of a list as the cache holds it. */
export function cachedRows<Item>(list: List<Item>): Item[] {
  if (!list || Array.isArray(list)) return list ?? [];
  return list.pages?.flatMap(({ results }) => results ?? []) ?? list.results ?? [];
}

/** A record that has just come may have changed since its lists were loaded: those that deny it are asked for anew. */
export function renewListsOf(cache: QueryClient, lists: QueryFilters, record: { id: unknown }) {
  const fresh: Record<string, unknown> = { ...record };
  const denies = (row: Record<string, unknown>) =>
    row.id === fresh.id &&
    Object.entries(row).some(([name, value]) => name in fresh && typeof value !== 'object' && value !== fresh[name]);
  for (const [queryKey, list] of cache.getQueriesData<List<Record<string, unknown>>>(lists)) {
    if (cachedRows(list).some(denies)) void cache.invalidateQueries({ queryKey, exact: true });
  }
}

/**
 * On a weak line a long list takes a while to come again: each page shows when it comes, not all of them after the last.
 * Rows that have slid down to a page which is still to come stay meanwhile.
 */
export function showPage(cache: QueryClient, queryKey: QueryKey, param: unknown, fresh: PaginatedPage<unknown>) {
  const known = cache.getQueryData<Pages<unknown>>(queryKey);
  if (!known || known.pages.length < 2 || !known.pageParams.includes(param)) return;
  const idOf = (row: unknown) => (row as { id?: unknown }).id;
  const ids = new Set(fresh.results.map(idOf));
  changePages(cache, queryKey, (page, pageParam) =>
    pageParam === param
      ? { ...fresh, results: [...fresh.results, ...page.results.filter((row) => !ids.has(idOf(row)))] }
      : page,
  );
}
