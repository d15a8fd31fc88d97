import {
  type InfiniteData,
  infiniteQueryOptions,
  queryOptions,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { useAuthEnabled } from '@/core/session/query-gate';
import type { AppNotification, NotificationPreferences, PushTokenRegistration } from '@/records/notification';
import type { PaginatedPage } from '@/records/page';
import { notificationApi } from './notification-api';
import { getNextNotificationsPage } from './notification-paging';

const REFRESH_MS = 60_000;
const ALL = ['notifications'];
const LISTS = ['notifications', 'infinite'];

type Page = PaginatedPage<AppNotification>;

const inboxQuery = (unreadOnly: boolean, pageSize: number) =>
  infiniteQueryOptions({
    queryKey: queryKeys.notifications.infinite(unreadOnly, pageSize),
    queryFn: ({ pageParam }) => notificationApi.list(pageParam, pageSize, unreadOnly),
    initialPageParam: 0,
    getNextPageParam: ({ next, offset, limit, results }: Page) =>
      getNextNotificationsPage(next, offset, limit, results.length),
  });

const unreadCountQuery = queryOptions({
  queryKey: queryKeys.notifications.unreadCount,
  queryFn: notificationApi.unreadCount,
  refetchInterval: REFRESH_MS,
});

const preferencesQuery = queryOptions({
  queryKey: queryKeys.notifications.preferences,
  queryFn: notificationApi.preferences,
});

export function useInfiniteNotifications(unreadOnly = false, pageSize = 20) {
  const enabled = useAuthEnabled();
  return useInfiniteQuery({ ...inboxQuery(unreadOnly, pageSize), enabled });
}

export function useUnreadNotificationsCount(flag = true) {
  const enabled = useAuthEnabled(flag);
  return useQuery({ ...unreadCountQuery, enabled });
}

export function useNotificationPreferences(flag = true) {
  const enabled = useAuthEnabled(flag);
  return useQuery({ ...preferencesQuery, enabled });
}

export function useNotificationSavePreferences() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: (changes: Partial<NotificationPreferences>) => notificationApi.savePreferences(changes),
    onSuccess: (saved) => queryClient.setQueryData(preferencesQuery.queryKey, saved),
  });
}

const markRead = (data: InfiniteData<Page> | undefined, id: AppNotification['id'], read_at: string) =>
  data?.pages && {
    ...data,
    pages: data.pages.map((page) => ({
      ...page,
      results: page.results.map((item) => (item.id === id ? { ...item, read_at } : item)),
    })),
  };

export function useNotificationMarkAsRead() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: ({ id }: Pick<AppNotification, 'id'>) => notificationApi.markAsRead(id),
    onSuccess: (_, { id }) => {
      void queryClient.invalidateQueries({ queryKey: unreadCountQuery.queryKey });
      void queryClient.invalidateQueries({ queryKey: LISTS });
      // Shown as read at once; the lists follow with the backend's own time.
      const now = new Date().toISOString();
      queryClient.setQueriesData<InfiniteData<Page>>({ queryKey: LISTS }, (data) => markRead(data, id, now) ?? data);
    },
  });
}

export function useNotificationMarkAllAsRead() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: notificationApi.markAllAsRead,
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ALL }),
  });
}

export function usePushTokenRegister() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: (registration: PushTokenRegistration) => notificationApi.registerPushToken(registration),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: unreadCountQuery.queryKey }),
  });
}

export const usePushTokenUnregister = () =>
  useMutation({ mutationFn: ({ token }: { token: string }) => notificationApi.unregisterPushToken(token) });
