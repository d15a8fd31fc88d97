import { createContext, useContext } from 'react';
import type { OfflineCart } from '@/records/cart';
import type { Organization } from '@/records/organization';
import type { StoreRecord } from '@/records/store';

/** The organization and the store in which the user works, with some of their settings. */
export type SiteContextValue = {
  currentOrg: Organization | undefined;
  orgId: number | null;
  setOrgId: (orgId: number | null) => void;
  currentStore: StoreRecord | undefined;
  storeId: number | null;
  setStoreId: (storeId: number | null) => void;
  /** Moves the user to another organization or store, at the backend too. */
  workIn: (orgId: number, storeId?: number | null) => Promise<unknown>;

  carts: OfflineCart[] | undefined;
  refetchCarts: () => Promise<unknown>;
  isCartLoading: boolean;

  notifications: { unread: number } | undefined;
  refetchNotificationsCount: () => Promise<unknown>;
  notificationPermissionStatus: string;
  notificationPushToken: string | null;

  isSyncing: boolean;
  lastSyncedAt: number | null;
  syncError: string | null;
  syncNow: () => Promise<void>;
};

export const SiteContext = createContext<SiteContextValue | null>(null);

export function useSiteContext(): SiteContextValue {
  const value = useContext(SiteContext);
  if (!value) throw new Error('useSiteContext must be used within a SiteProvider');
  return value;
}
