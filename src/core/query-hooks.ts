import { type QueryClient, type QueryKey, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { getNextPage } from '@/core/requests/paging';
import { useAuthEnabled } from '@/core/session/query-gate';
import type { PaginatedPage } from '@/records/page';

type Read<Data> = {
  queryKey: QueryKey;
  /** Pass `signal` to `api`, and the call is cancelled once no page needs its answer. */
  queryFn: (context: { signal: AbortSignal; client: QueryClient }) => Promise<Data>;
  /** While a query with another search text loads, the last results stay, if their key begins with this one. */
  keepWithin?: QueryKey;
  /** How old the data may be, in milliseconds. With 'static', only the page's own `refetch` loads it again. */
  staleTime?: number | ((query: { state: { data?: Data; dataUpdatedAt: number } }) => number | 'static');
  /** How long the data is kept after its last page was closed, in milliseconds. By default five minutes. */
  gcTime?: number;
  /** Reads again after so many milliseconds. In a tab, `enabled` has to depend on `useIsFocused()`. */
  refetchInterval?: number;
  /** A failure shows after the first try. */
  retry?: false;
  enabled?: unknown;
};

/** A query for a signed-in user. It runs while `enabled` is truthy and the session's gate is open. */
export function useGatedQuery<Data>({ enabled = true, keepWithin, ...query }: Read<Data>) {
  const isOpen = useAuthEnabled(Boolean(enabled));
  return useQuery({ ...query, placeholderData: keptWithin(keepWithin), enabled: isOpen });
}

const isWithin = (key: QueryKey, part: QueryKey) => part.every((value, index) => Object.is(value, key[index]));

const keptWithin =
  (part?: QueryKey) =>
  <Data>(shown: Data | undefined, from?: { queryKey: QueryKey }) =>
    part && from && isWithin(from.queryKey, part) ? shown : undefined;

type PagedRead<Item> = {
  queryKey: QueryKey;
  fetchPage: (page: number, signal: AbortSignal) => Promise<PaginatedPage<Item>>;
  /** For lists without page numbers: the offset of the first page, and of the page after the given one. */
  first?: number;
  next?: (page: PaginatedPage<Item>) => number | null | undefined;
  /** See `useGatedQuery`. */
  keepWithin?: QueryKey;
  staleTime?: number;
  enabled?: unknown;
};

const nextByNumber = ({ next }: PaginatedPage<unknown>) => getNextPage(next);

/** A list that grows by a page at a time. */
export function useGatedPages<Item>(read: PagedRead<Item>) {
  const { queryKey, fetchPage, first = 1, next = nextByNumber, keepWithin, staleTime, enabled = true } = read;
  const isOpen = useAuthEnabled(Boolean(enabled));
  return useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam, signal }) => fetchPage(pageParam, signal),
    initialPageParam: first,
    getNextPageParam: next,
    placeholderData: keptWithin(keepWithin),
    ...(staleTime !== undefined && { staleTime }),
    enabled: isOpen,
  });
}

type GrowingList = {
  hasNextPage: boolean;
  isFetching: boolean;
  isFetchNextPageError: boolean;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

/** Loads the remaining pages of a list, one after the other, until one fails. Returns whether more are to come. */
export function useRestOfPages(list: GrowingList, isWanted = true): boolean {
  const { hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = list;
  const isGrowing = isWanted && hasNextPage && !isFetchNextPageError;
  // After every draw: a page that arrives at once changes none of these values.
  useEffect(() => {
    if (isGrowing && !isFetching) void fetchNextPage({ cancelRefetch: false });
  });
  return isGrowing;
}
