/*
 * Wraps the registration and removal of a push token as mutations. Neither runs until the
 * component calls `mutate`.
 */
import { useQueryClient } from '@tanstack/react-query';
import { notificationApi } from '@/core/notifications/notification-api';
import { useMutation } from '@/core/use-mutation';
import type { PushTokenRegistration } from '@/records/notification';

export function usePushTokenRegister() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: (registration: PushTokenRegistration) => notificationApi.registerPushToken(registration),
    // Marks the unread count as stale after a successful registration. Returning the promise keeps
    // the mutation pending until the refetch settles.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['notifications', 'unread-count'] }),
  });
}

export const usePushTokenUnregister = () =>
  useMutation({ mutationFn: ({ token }: { token: string }) => notificationApi.unregisterPushToken(token) });
