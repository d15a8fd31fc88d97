import type { Query, QueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { isUsed, purgeAllTenantState } from '@/core/cache/query-cache';
import { getAccessibleStores } from '@/core/permissions/roles';
import { setRequestOrganization } from '@/core/requests/session';
import { getUserScopedOrgStorageKey, setStorage } from '@/core/storage/storage';
import type { AuthUser } from '@/records/user';

type Input = { user: AuthUser | null; isAuthenticated: boolean; queryClient: QueryClient };

type Selection = {
  orgId: number | null;
  storeId: number | null;
  /** The user record that the selection was last taken from, and its organization. */
  user: AuthUser | null;
  userOrgId: number | null;
};

const NOTHING: Selection = { orgId: null, storeId: null, user: null, userOrgId: null };

function chooseStore(user: AuthUser): number | null {
  const stores = getAccessibleStores(user).filter((store) => store.id);
  const current = stores.find((store) => store.id === user.current_store?.id);
  return (current ?? stores[0])?.id ?? null;
}

/**
 * The selection follows the user record: the organization when the record's changes, the store with each new record.
 */
function follow(selection: Selection, user: AuthUser): Selection {
  const userOrgId = user.current_org?.id ?? null;
  const hasMoved = selection.user === null || userOrgId !== selection.userOrgId;
  return {
    orgId: hasMoved ? userOrgId : selection.orgId,
    storeId: chooseStore(user),
    user,
    userOrgId,
  };
}

/** The organization and the store in which the user works. */
export function useWorkspaceSelection({ user, isAuthenticated, queryClient }: Input) {
  const [selection, setSelection] = useState(NOTHING);

  // Set while rendering, so that organization and store change together and no page sees half a switch.
  const member = isAuthenticated ? user : null;
  let current = selection;
  if (member !== selection.user) {
    current = member ? follow(selection, member) : NOTHING;
    setSelection(current);
  }
  const { orgId, storeId } = current;

  // The calls' header must name the organization under which the reply will be cached.
  useLayoutEffect(() => {
    setRequestOrganization(member ? orgId : undefined);
    return () => setRequestOrganization(undefined);
  }, [member, orgId]);

  // The old queries are picked before pages use those of the new organization, and removed after that.
  const previous = useRef({ orgId, storeId });
  const left = useRef<{ among: Query[]; keepShown?: boolean }>({ among: [] });
  useLayoutEffect(() => {
    const { orgId: oldOrgId, storeId: oldStoreId } = previous.current;
    previous.current = { orgId, storeId };
    const isElsewhere = oldOrgId !== null && oldOrgId !== orgId;
    const hasChanged = isElsewhere || (oldStoreId !== null && oldStoreId !== storeId);
    const among = hasChanged ? queryClient.getQueryCache().findAll({ predicate: isUsed }) : [];
    // Pages of the last store stay open, and still show that store.
    left.current = { among, keepShown: !isElsewhere };
  }, [orgId, storeId, queryClient]);
  useEffect(() => {
    const old = left.current;
    left.current = { among: [] };
    if (isAuthenticated && old.among.length > 0)
      purgeAllTenantState(queryClient, { keepAuth: true, ...old }).catch(() => undefined);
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
