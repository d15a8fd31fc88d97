import {
  infiniteQueryOptions,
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

type Read<Data> = { queryKey: QueryKey; queryFn: () => Promise<Data>; staleTime?: number; enabled?: unknown };

/** A query of the signed-in user: it runs while what it needs is there and the session's gate is open. */
export function useGatedQuery<Data>({ enabled = true, ...query }: Read<Data>) {
  const isOpen = useAuthEnabled(Boolean(enabled));
  return useQuery({ ...query, enabled: isOpen });
}

type PagedRead<Item> = {
  queryKey: QueryKey;
  fetchPage: (page: number) => Promise<PaginatedPage<Item>>;
  enabled?: unknown;
};

/** A list that grows by a numbered page at a time. */
export function useGatedPages<Item>({ queryKey, fetchPage, enabled = true }: PagedRead<Item>) {
  const isOpen = useAuthEnabled(Boolean(enabled));
  const list = infiniteQueryOptions({
    queryKey,
    queryFn: ({ pageParam }) => fetchPage(pageParam),
    initialPageParam: 1,
    getNextPageParam: ({ next }) => getNextActivitiesPage(next),
  });
  return useInfiniteQuery({ ...list, enabled: isOpen });
}

/**
 * A write that makes cached data stale: every query whose key begins with one of `stale` is asked for anew. A write
 * that puts its reply into the cache says in `onSuccess` what that leaves to be asked for.
 */
export function useWrite<Input, Result>(
  mutationFn: (input: Input) => Promise<Result>,
  stale: QueryKey[] = [],
  onSuccess?: (result: Result, input: Input) => void,
) {
  const queryClient = useQueryClient();
  const refresh = () => {
    for (const queryKey of stale) void queryClient.invalidateQueries({ queryKey });
  };
  return useMutation({
    mutationFn,
    onSuccess: onSuccess ?? refresh,
    // Without an answer nobody knows whether it happened, so what it touched has to be looked up again.
    onError: (error) => {
      if (isNoReply(error)) refresh();
    },
  });
}
