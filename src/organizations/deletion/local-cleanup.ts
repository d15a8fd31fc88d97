import type { QueryClient } from '@tanstack/react-query';
import { getOrgScopedStorageKey, getStoreScopedStorageKey, removeStorageByPattern } from '@/core/storage/storage';
import { clearOfflineCartsForStores } from '@/pos/carts/offline-carts';

const clearStores = (storeIds: number[]) =>
  Promise.all([
    clearOfflineCartsForStores(storeIds),
    ...storeIds.map((id) => removeStorageByPattern(getStoreScopedStorageKey(id, '*'))),
  ]);

/** Removes carts and settings of a deleted organization from this device. The switch to another organization clears the cache. */
export async function cleanupDeletedOrganization(orgId: number, storeIds: number[]): Promise<void> {
  await Promise.all([clearStores(storeIds), removeStorageByPattern(getOrgScopedStorageKey(orgId, '*'))]);
}

/** Removes carts, settings and cached data of a deleted store from this device. */
export async function cleanupDeletedStore(storeId: number, cache: QueryClient): Promise<void> {
  for (const root of ['stores', 'store']) cache.removeQueries({ queryKey: [root, storeId] });
  await clearStores([storeId]);
}
