import { useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Portal } from 'react-native-paper';
import { useUnreadNotificationsCount } from '@/core/notifications/notification-hooks';
import { useNotificationBootstrap } from '@/core/notifications/use-notification-bootstrap';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { useQueryGate } from '@/core/session/query-gate';
import { SiteContext, type SiteContextValue } from '@/core/session/site-context';
import { useOrgSwitch } from '@/core/session/user-queries';
import { useStoreCarts } from '@/pos/carts/use-store-carts';
import { readStore } from '@/stores/read-store';
import { useWorkspaceSelection } from './use-workspace-selection';

/** Provides the current organization and store to the pages, and the place for dialogs that need them. */
export function SiteProvider({ children }: { children: ReactNode }) {
  const queryClient = useQueryClient();
  const { user, isLoggedIn } = useLocalAuth();
  const { queriesEnabled, isAppLocked } = useQueryGate();

  const isAuthenticated = isLoggedIn && Boolean(user?.id);
  const { orgId, storeId, setOrgId, setStoreId } = useWorkspaceSelection(isAuthenticated ? user : null);

  const userOrgId = user?.current_org?.id;
  const hasStore = storeId !== null || !user || getAccessibleStores(user).length === 0;
  const isReady = !userOrgId || (orgId === userOrgId && hasStore);

  const { mutateAsync: move } = useOrgSwitch();
  const carts = useStoreCarts(storeId ?? 0, { enabled: isAuthenticated && !isAppLocked });
  const isOpen = isAuthenticated && queriesEnabled && isReady;
  const unread = useUnreadNotificationsCount(isOpen);
  const push = useNotificationBootstrap({ enabled: isOpen, userId: user?.id, orgId, storeId });

  const value: SiteContextValue = {
    currentOrg: user?.current_org ?? undefined,
    orgId,
    setOrgId,
    currentStore: user?.current_store ? readStore(user.current_store) : undefined,
    storeId,
    setStoreId,
    workIn: (org_id, store_id) => move({ org_id, store_id: store_id || undefined }),
    carts: carts.data,
    refetchCarts: carts.refetch,
    isCartLoading: carts.isLoading,
    notifications: unread.data,
    refetchNotificationsCount: unread.refetch,
    notificationPermissionStatus: push.permissionStatus,
    notificationPushToken: push.pushToken,
    isSyncing: unread.isFetching,
    lastSyncedAt: unread.dataUpdatedAt || null,
    syncError: unread.error ? String(unread.error) : null,
    syncNow: () => queryClient.refetchQueries({ queryKey: ['notifications'], type: 'active' }),
  };

  return (
    <SiteContext value={value}>
      <Portal.Host>{children}</Portal.Host>
    </SiteContext>
  );
}
