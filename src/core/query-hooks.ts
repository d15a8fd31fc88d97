import {
  infiniteQueryOptions,
  type QueryClient,
  type QueryKey,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { useEffect } from 'react';
import { pagesToRenew, showPage } from '@/core/cache/paged-list';
import { getNextPage } from '@/core/requests/paging';
import { useAuthEnabled } from '@/core/session/query-gate';
import type { PaginatedPage } from '@/records/page';

type Read<Data> = {
  queryKey: QueryKey;
  /** Pass the signal to `api`, and the call ends when no page needs it any more. */
  queryFn: (context: { signal: AbortSignal; client: QueryClient }) => Promise<Data>;
  /** While another search loads, what the last one found stays, as long as its key begins like this. */
  keepWithin?: QueryKey;
  /** Loaded once. Only the page's own `refetch` loads it again. */
  staleTime?: number | ((query: { state: { data?: Data; dataUpdatedAt: number } }) => number | 'static');
  /** How long it is kept while no page shows it: minutes, unless this says more. */
  gcTime?: number;
  /** So often it is asked for anew while it is enabled, which a page in a tab is to be only while it is looked at. */
  refetchInterval?: number | ((query: { state: { error: Error | null } }) => number | false);
  /** False: one try, and the failure shows at once. */
  retry?: false;
  enabled?: unknown;
};

/** A query of the signed-in user: it runs while what it needs is there and the session's gate is open. */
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
  /** For lists that are not paged by number: where the first page begins, and the one after this. */
  first?: number;
  next?: (page: PaginatedPage<Item>) => number | null | undefined;
  /** As of `useGatedQuery`. */
  keepWithin?: QueryKey;
  /** All that was loaded is loaded anew, not only the first pages: for a list that is looked through on the phone. */
  isWhole?: boolean;
  staleTime?: number;
  enabled?: unknown;
};

const nextByNumber = ({ next }: PaginatedPage<unknown>) => getNextPage(next);

function usePagesToRenew(queryKey: QueryKey) {
  // The list grows under the same key, and the compiler would ask only once for each.
  'use no memo';
  return pagesToRenew(useQueryClient(), queryKey);
}

/** A list that grows by a page at a time. */
export function useGatedPages<Item>(read: PagedRead<Item>) {
  const { queryKey, fetchPage, first = 1, next = nextByNumber, keepWithin, isWhole, staleTime, enabled = true } = read;
  const pages = usePagesToRenew(queryKey);
  const isOpen = useAuthEnabled(Boolean(enabled));
  const query = infiniteQueryOptions({
    queryKey,
    queryFn: async ({ pageParam, signal, client }) => {
      const page = await fetchPage(pageParam, signal);
      if (!signal.aborted) showPage(client, queryKey, pageParam, page);
      return page;
    },
    initialPageParam: first,
    getNextPageParam: next,
    placeholderData: keptWithin(keepWithin),
    ...(staleTime !== undefined && { staleTime }),
  });
  const list = useInfiniteQuery({ ...query, ...(!isWhole && { pages }), enabled: isOpen });
  const { data, refetch } = list;
  // What has left the earlier pages since they came has pulled others up to them, which no page would show.
  const hasShrunk = data?.pages.some(({ count = 0 }, index, all) => count < (all[index - 1]?.count ?? 0)) ?? false;
  useEffect(() => {
    // While all of them are loaded anew the first may say more than the next: that goes on.
    if (isOpen && hasShrunk) void refetch({ cancelRefetch: false });
  }, [isOpen, hasShrunk, refetch]);
  return list;
}

type GrowingList = {
  hasNextPage: boolean;
  isFetching: boolean;
  isFetchNextPageError: boolean;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

/** For a list that is wanted whole: its pages follow by themselves until one fails. Says whether more are to come. */
export function useRestOfPages(list: GrowingList, isWanted = true): boolean {
  const { hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = list;
  const isGrowing = isWanted && hasNextPage && !isFetchNextPageError;
  // After every draw: a page that comes at once leaves all of these as they were.
  useEffect(() => {
    if (isGrowing && !isFetching) void fetchNextPage({ cancelRefetch: false });
  });
  return isGrowing;
}
