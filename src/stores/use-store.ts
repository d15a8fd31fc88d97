import { useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { canAccessStore, getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { useStoreSwitch } from '@/core/session/user-queries';
import type { StoreDraft } from '@/records/store';
import type { AuthUser } from '@/records/user';
import { useStoreDelete, useStoreMembershipDelete, useStoreSave, useStoreUpdate } from './queries';

/** The current store, and the actions on stores. */
export function useStore(id?: number) {
  const { user, refetchUser } = useLocalAuth();
  const queryClient = useQueryClient();
  const site = useSiteContext();
  const storeId = id ?? site.storeId ?? 0;
  const stores = getAccessibleStores(user);
  const change = useStoreSwitch();
  const save = useStoreSave();
  const update = useStoreUpdate();
  const remove = useStoreDelete();
  const removeMembership = useStoreMembershipDelete(storeId);

  return {
    currentStore: site.currentStore,
    store: site.currentStore,
    storeId,
    stores,
    hasStore: stores.length > 0,
    setStoreId: site.setStoreId,
    carts: site.carts,
    refetchCarts: site.refetchCarts,
    isCartLoading: site.isCartLoading,
    refetch: refetchUser,
    switchStore: async (next?: number | null): Promise<void> => {
      // The cached record may hold a store that was created after this page was rendered.
      const latest = queryClient.getQueryData<AuthUser>(queryKeys.auth.index) ?? user;
      if (next !== null && next !== undefined && !canAccessStore(latest, next)) {
        throw new Error('You do not have access to this store.');
      }
      await change.mutateAsync({ store_id: next });
      site.setStoreId(next ?? null);
    },
    saveStore: save.mutateAsync,
    updateStore: (changedId: number, data: StoreDraft) => update.mutateAsync({ id: changedId, data }),
    deleteStore: (goneId: number) => remove.mutateAsync({ id: goneId }),
    removeMember: (membershipId: number) => removeMembership.mutateAsync({ id: membershipId }),
    isSwitching: change.isPending,
    isSaving: save.isPending,
    isUpdating: update.isPending,
    isDeleting: remove.isPending,
    isRemovingMember: removeMembership.isPending,
  };
}
