import { type InfiniteData, type QueryClient, queryOptions, useQuery } from '@tanstack/react-query';
import { useGatedPages } from '@/core/query-hooks';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useWrite } from '@/core/use-write';
import type { AppNotification } from '@/records/notification';
import type { PaginatedPage } from '@/records/page';
import { notificationApi } from './notification-api';
import { getNextNotificationsPage } from './notification-paging';

const REFRESH_MS = 60_000;
const ALL = ['notifications'];
const LISTS = ['notifications', 'infinite'];

const unreadCountQuery = queryOptions({
  queryKey: ['notifications', 'unread-count'],
  queryFn: notificationApi.unreadCount,
  refetchInterval: REFRESH_MS,
});

/** Loaded each time the inbox opens, since it must show the notification that the phone has just shown. */
export const useInfiniteNotifications = (unreadOnly = false, pageSize = 20) =>
  useGatedPages<AppNotification>({
    queryKey: [...LISTS, unreadOnly ? 'unread' : 'all', pageSize],
    fetchPage: (offset) => notificationApi.list(offset, pageSize, unreadOnly),
    first: 0,
    next: ({ next, offset, limit, results }) => getNextNotificationsPage(next, offset, limit, results.length),
    staleTime: 0,
  });

export function useUnreadNotificationsCount(flag = true) {
  const enabled = useAuthEnabled(flag);
  return useQuery({ ...unreadCountQuery, enabled });
}

/** Marks one notification or all as read in the cache. The backend's reply then corrects the count and the times. */
function showRead(cache: QueryClient, id?: AppNotification['id']) {
  const isAll = id === undefined;
  const read_at = new Date().toISOString();
  const asRead = (item: AppNotification) => (isAll || item.id === id ? { ...item, read_at } : item);
  cache.setQueriesData<InfiniteData<PaginatedPage<AppNotification>>>(
    { queryKey: LISTS },
    (list) => list && { ...list, pages: list.pages.map((page) => ({ ...page, results: page.results.map(asRead) })) },
  );
  cache.setQueryData(
    unreadCountQuery.queryKey,
    (count) => count && { unread: isAll ? 0 : Math.max(0, count.unread - 1) },
  );
}

/** Reloads only the badge: reloading a long inbox would drop its later pages. */
export const useNotificationMarkAsRead = () =>
  useWrite({
    send: ({ id }: Pick<AppNotification, 'id'>) => notificationApi.markAsRead(id),
    stale: [unreadCountQuery.queryKey],
    patch: (cache, _, { id }) => showRead(cache, id),
  });

export const useNotificationMarkAllAsRead = () =>
  useWrite({ send: notificationApi.markAllAsRead, stale: [ALL], patch: (cache) => showRead(cache) });
