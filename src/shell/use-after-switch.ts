import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getAccessibleStores } from '@/core/permissions/roles';
import { closeWorkspacePages } from '@/core/routes/open-pages';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { SWITCH_MUTATION } from '@/core/session/user-queries';

/**
 * After a switch to another organization, closes the pages of the old one. If a different phone of the user made the
 * switch, a message names the new organization or store.
 */
export function useAfterSwitch() {
  const cache = useQueryClient();
  const { showSnackbar } = useAlertOperations();
  const { user } = useLocalAuth();
  const { orgId, storeId, currentOrg } = useSiteContext();
  const last = useRef({ orgId, storeId });

  const follow = useEffectEvent(() => {
    const before = last.current;
    last.current = { orgId, storeId };
    if (!before.orgId || !orgId) return;
    const hasSwitchedOrg = before.orgId !== orgId;
    const hasSwitchedStore = before.storeId !== null && before.storeId !== storeId;
    if (hasSwitchedOrg) closeWorkspacePages();

    const isOwnSwitch = cache.isMutating(SWITCH_MUTATION) > 0;
    const place = hasSwitchedOrg ? currentOrg : getAccessibleStores(user).find(({ id }) => id === storeId);
    if ((hasSwitchedOrg || hasSwitchedStore) && !isOwnSwitch && place)
      showSnackbar({ message: `You are in ${place.name} by now.` });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the user has switched
  useEffect(() => follow(), [orgId, storeId]);
}
