import type { InfiniteData, Query, QueryClient } from '@tanstack/react-query';
import { cachedRows, changePages } from '@/core/cache/paged-list';
import { queryKeys } from '@/core/cache/query-keys';
import { useGatedPages, useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/old/use-write';
import { itemsOf } from '@/pages/list-items';
import type { PaginatedPage } from '@/records/page';
import type { SupportRequest } from '@/records/support';
import { supportApi } from './api';
import { sendFiles } from './attachments/send-files';

/** Lists end in the text that was searched for, single requests in their id. */
export const SUPPORT_REQUESTS_QUERY_KEY = queryKeys.support.requests;
export const supportRequestDetailQueryKey = queryKeys.support.requestDetail;

const STALE = [SUPPORT_REQUESTS_QUERY_KEY];

export const useSupportRequests = (search = '', enabled = true) =>
  useGatedPages({
    queryKey: [...SUPPORT_REQUESTS_QUERY_KEY, search],
    fetchPage: (page, signal) => supportApi.list(page, search, signal),
    keepWithin: SUPPORT_REQUESTS_QUERY_KEY,
    staleTime: 60_000,
    enabled,
  });

/** How many requests, as far as they are loaded, have an answer that the user has not seen. */
export function useNewAnswers(enabled: boolean): number {
  const { data } = useSupportRequests('', enabled);
  return itemsOf(data).filter((request) => request.has_unread_replies).length;
}

type RequestPage = PaginatedPage<SupportRequest>;

/** The backend counts a request as read once it was asked for, and so do the lists on the phone. */
function showRead(cache: QueryClient, id: number) {
  const isNew = (request: SupportRequest) => request.id === id && request.has_unread_replies;
  const asRead = (request: SupportRequest) => (isNew(request) ? { ...request, has_unread_replies: false } : request);
  // A list that is on its way may still call it new.
  const isTouched = ({ queryKey, state }: Query) =>
    typeof queryKey.at(-1) === 'string' &&
    (state.fetchStatus === 'fetching' || cachedRows(state.data as InfiniteData<RequestPage>).some(isNew));

  const root = { queryKey: SUPPORT_REQUESTS_QUERY_KEY, predicate: isTouched };
  for (const { queryKey } of cache.getQueryCache().findAll(root)) {
    void cache.cancelQueries({ queryKey, exact: true }).then(() => {
      changePages<SupportRequest>(cache, queryKey, (page) => ({ ...page, results: page.results.map(asRead) }));
      void cache.invalidateQueries({ queryKey, exact: true });
    });
  }
}

export const useSupportRequest = (requestId: number) =>
  useGatedQuery({
    queryKey: supportRequestDetailQueryKey(requestId),
    queryFn: async ({ client }) => {
      const request = await supportApi.detail(requestId);
      showRead(client, requestId);
      return request;
    },
    // Whoever was told of an answer must find it there.
    staleTime: 0,
    enabled: requestId,
  });

export const useCreateSupportRequest = () =>
  useWrite({
    send: supportApi.create,
    stale: STALE,
    patch: (cache, made) => void cache.setQueryData(supportRequestDetailQueryKey(made.id), made),
  });

type Reply = { requestId: number; message: string };

export const useCreateSupportComment = () =>
  useWrite({ send: ({ requestId, message }: Reply) => supportApi.createComment(requestId, message), stale: STALE });

/** All files of a request or a reply in one go: what shows them is loaded anew once, not after each. */
export const useUploadSupportAttachments = () => useWrite({ send: sendFiles, stale: STALE });
