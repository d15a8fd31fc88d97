import type { QueryClient } from '@tanstack/react-query';
import { getOrgScopedStorageKey, getStoreScopedStorageKey, removeStorageByPattern } from '@/core/storage/storage';
import { clearOfflineCartsForStores } from '@/pos/carts/offline-carts';

const forgetStores = (storeIds: number[]) =>
  Promise.all([
    clearOfflineCartsForStores(storeIds),
    ...storeIds.map((id) => removeStorageByPattern(getStoreScopedStorageKey(id, '*'))),
  ]);

/** Takes off the device what it alone holds of an organization that is gone. What was loaded goes with the user's move. */
export async function cleanupDeletedOrganization(orgId: number, storeIds: number[]): Promise<void> {
  await Promise.all([forgetStores(storeIds), removeStorageByPattern(getOrgScopedStorageKey(orgId, '*'))]);
}

/** The same of a store, with what was loaded of it. */
export async function cleanupDeletedStore(storeId: number, cache: QueryClient): Promise<void> {
  for (const root of ['stores', 'store']) cache.removeQueries({ queryKey: [root, storeId] });
  await forgetStores([storeId]);
}
