import { useQueryClient } from '@tanstack/react-query';
import { useLayoutEffect, useState } from 'react';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { useQueriesBefore } from '@/core/cache/use-drop-on-change';
import { getAccessibleStores } from '@/core/permissions/roles';
import { setRequestOrganization } from '@/core/requests/session';
import { getUserScopedOrgStorageKey, setStorage } from '@/core/storage/storage';
import type { AuthUser } from '@/records/user';

type Selection = {
  orgId: number | null;
  storeId: number | null;
  /** The user record from which the selection was last taken. */
  user: AuthUser | null;
};

const NOTHING: Selection = { orgId: null, storeId: null, user: null };

function chooseStore(user: AuthUser): number | null {
  const stores = getAccessibleStores(user).filter((store) => store.id);
  const current = stores.find((store) => store.id === user.current_store?.id);
  return (current ?? stores[0])?.id ?? null;
}

/**
 * The selection follows the user record: the organization when the record's changes, the store with each new record.
 */
function follow({ orgId, user: before }: Selection, user: AuthUser): Selection {
  const hasMoved = before === null || before.current_org?.id !== user.current_org?.id;
  return { orgId: hasMoved ? (user.current_org?.id ?? null) : orgId, storeId: chooseStore(user), user };
}

/** The organization and the store in which the user works. `user` is null as long as nobody is signed in. */
export function useWorkspaceSelection(user: AuthUser | null) {
  const queryClient = useQueryClient();
  const [selection, setSelection] = useState(NOTHING);

  // Set while rendering, so that organization and store change together and no page sees half a switch.
  let current = selection;
  if (user !== selection.user) {
    current = user ? follow(selection, user) : NOTHING;
    setSelection(current);
  }
  const { orgId, storeId } = current;

  // The calls' header must name the organization under which the reply will be cached.
  useLayoutEffect(() => {
    setRequestOrganization(user ? orgId : undefined);
    return () => setRequestOrganization(undefined);
  }, [user, orgId]);

  useQueriesBefore({ orgId, storeId }, (among, before) => {
    const hasLeftOrg = before.orgId !== null && before.orgId !== orgId;
    const hasLeftStore = before.storeId !== null && before.storeId !== storeId;
    if (!user || !(hasLeftOrg || hasLeftStore) || !among.length) return;
    // Pages of the last store stay open, and still show that store.
    purgeAllTenantState(queryClient, { keepAuth: true, among, keepShown: !hasLeftOrg }).catch(() => undefined);
  });

  const setOrgId = (next: number | null) => {
    // Set now, since the next call may start before the pages render again.
    setRequestOrganization(next);
    setSelection((now) => (now.orgId === next ? now : { ...now, orgId: next }));
    void setStorage(getUserScopedOrgStorageKey(user?.id), { id: next });
  };
  const setStoreId = (next: number | null) =>
    setSelection((now) => (now.storeId === next ? now : { ...now, storeId: next }));

  return { orgId, storeId, setOrgId, setStoreId };
}
