import {
  infiniteQueryOptions,
  type QueryClient,
  type QueryKey,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { isNoReply } from '@/core/requests/api-error';
import { getNextActivitiesPage } from '@/core/requests/paging';
import { useAuthEnabled } from '@/core/session/query-gate';
import type { PaginatedPage } from '@/records/page';

type Read<Data> = {
  queryKey: QueryKey;
  /** Whoever hands the signal on to `api` has the call broken off when nobody waits for it any more. */
  queryFn: (context: { signal: AbortSignal }) => Promise<Data>;
  staleTime?: number;
  enabled?: unknown;
};

/** A query of the signed-in user: it runs while what it needs is there and the session's gate is open. */
export function useGatedQuery<Data>({ enabled = true, ...query }: Read<Data>) {
  const isOpen = useAuthEnabled(Boolean(enabled));
  return useQuery({ ...query, enabled: isOpen });
}

type PagedRead<Item> = {
  queryKey: QueryKey;
  fetchPage: (page: number, signal: AbortSignal) => Promise<PaginatedPage<Item>>;
  /** For lists that are not paged by number: where the first page begins, and the one after this. */
  first?: number;
  next?: (page: PaginatedPage<Item>) => number | null | undefined;
  /** While another search loads, the rows of the last one stay, as long as its key begins like this. */
  keepWithin?: QueryKey;
  staleTime?: number;
  enabled?: unknown;
};

const isWithin = (key: QueryKey, part: QueryKey) => part.every((value, index) => Object.is(value, key[index]));

const nextByNumber = ({ next }: PaginatedPage<unknown>) => getNextActivitiesPage(next);

/** A list that grows by a page at a time. */
export function useGatedPages<Item>(list: PagedRead<Item>) {
  const { queryKey, fetchPage, first = 1, next = nextByNumber, keepWithin, staleTime, enabled = true } = list;
  const isOpen = useAuthEnabled(Boolean(enabled));
  const query = infiniteQueryOptions({
    queryKey,
    queryFn: ({ pageParam, signal }) => fetchPage(pageParam, signal),
    initialPageParam: first,
    getNextPageParam: next,
    placeholderData: (shown, from) => (keepWithin && from && isWithin(from.queryKey, keepWithin) ? shown : undefined),
    ...(staleTime !== undefined && { staleTime }),
  });
  return useInfiniteQuery({ ...query, enabled: isOpen });
}

type Write<Input, Result> = {
  send: (input: Input) => Promise<Result>;
  /**
   * What the write touches: every query whose key begins with one of these is asked for anew, after a success and
   * when nobody knows whether it was one. There is no result then.
   */
  stale?: QueryKey[] | ((input: Input, result?: Result) => QueryKey[]);
  /** Puts what the reply says on the screens at once. */
  patch?: (cache: QueryClient, result: Result, input: Input) => void;
};

export function useWrite<Input = void, Result = unknown>({ send, stale = [], patch }: Write<Input, Result>) {
  const cache = useQueryClient();
  const refresh = (input: Input, result?: Result) => {
    const keys = typeof stale === 'function' ? stale(input, result) : stale;
    for (const queryKey of keys) void cache.invalidateQueries({ queryKey });
  };
  return useMutation({
    mutationFn: send,
    onSuccess: (result, input) => {
      patch?.(cache, result, input);
      refresh(input, result);
    },
    onError: (error, input) => {
      if (isNoReply(error)) refresh(input);
    },
  });
}
