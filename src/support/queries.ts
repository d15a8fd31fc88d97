import type { InfiniteData, Query } from '@tanstack/react-query';
import { cachedRows } from '@/core/cache/paged-list';
import { renew } from '@/core/cache/renew';
import { useGatedPages, useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/core/use-write';
import { deleteTemporary } from '@/device/temporary-files';
import { itemsOf } from '@/pages/list-items';
import type { PaginatedPage } from '@/records/page';
import type { SupportRequest } from '@/records/support';
import type { UploadFile } from '@/records/upload';
import { supportApi } from './api';

/** Followed by the search text for a list, by the id for a single request. */
const SUPPORT_REQUESTS_QUERY_KEY = ['support', 'requests'];
export const supportRequestDetailQueryKey = (requestId: number) => [...SUPPORT_REQUESTS_QUERY_KEY, requestId];

const STALE = [SUPPORT_REQUESTS_QUERY_KEY];

export const useSupportRequests = (search = '', enabled = true) =>
  useGatedPages({
    queryKey: [...SUPPORT_REQUESTS_QUERY_KEY, search],
    fetchPage: (page, signal) => supportApi.list(page, search, signal),
    keepWithin: SUPPORT_REQUESTS_QUERY_KEY,
    staleTime: 60_000,
    enabled,
  });

/** Counts the loaded requests with an unread reply. */
export function useNewAnswers(enabled: boolean): number {
  const { data } = useSupportRequests('', enabled);
  return itemsOf(data).filter((request) => request.has_unread_replies).length;
}

/** The backend marks a request as read when it is loaded, so lists that show it as unread are out of date. */
const isOutdatedList =
  (requestId: number) =>
  ({ queryKey, state }: Query) =>
    typeof queryKey.at(-1) === 'string' &&
    cachedRows(state.data as InfiniteData<PaginatedPage<SupportRequest>>).some(
      ({ id, has_unread_replies }) => id === requestId && has_unread_replies,
    );

export const useSupportRequest = (requestId: number) =>
  useGatedQuery({
    queryKey: supportRequestDetailQueryKey(requestId),
    queryFn: async ({ client }) => {
      const request = await supportApi.detail(requestId);
      renew(client, { queryKey: SUPPORT_REQUESTS_QUERY_KEY, predicate: isOutdatedList(requestId) });
      return request;
    },
    // Users open a request to see a new reply.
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

type SentFiles = {
  requestId: number;
  files: UploadFile[];
  /** Without it, the files belong to the request itself. */
  commentId?: number;
};

/** Uploads all files at once and returns how many failed. */
async function sendFiles({ requestId, files, commentId }: SentFiles): Promise<number> {
  const sent = await Promise.allSettled(files.map((file) => supportApi.uploadAttachment(requestId, file, commentId)));
  for (const { uri } of files) deleteTemporary(uri);
  return sent.filter(({ status }) => status === 'rejected').length;
}

/** One write for all files, so that the pages reload once. */
export const useUploadSupportAttachments = () => useWrite({ send: sendFiles, stale: STALE });
