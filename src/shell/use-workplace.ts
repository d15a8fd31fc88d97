import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getAccessibleStores } from '@/core/permissions/roles';
import { subscribeForbidden } from '@/core/requests/transport';
import { closeWorkspacePages } from '@/core/routes/go-to';
import { useLocalAuth } from '@/core/session/auth-context';
import { SWITCH_MUTATION } from '@/core/session/user-queries';
import { useSiteContext } from '@/core/workspace/site-context';
import { onActivityChange } from '@/device/app-activity';

/**
 * After a switch to another organization, closes the pages of the old one. Tells the user if another phone made the
 * switch.
 */
export function useWorkplace() {
  const cache = useQueryClient();
  const { showSnackbar } = useAlertOperations();
  const { user } = useLocalAuth();
  const { orgId, storeId, currentOrg } = useSiteContext();
  const last = useRef({ orgId, storeId });

  const follow = useEffectEvent(() => {
    const before = last.current;
    last.current = { orgId, storeId };
    if (!before.orgId || !orgId) return;
    const isOtherBusiness = before.orgId !== orgId;
    if (isOtherBusiness) closeWorkspacePages();
    const place = isOtherBusiness ? currentOrg : getAccessibleStores(user).find(({ id }) => id === storeId);
    const hasMoved = isOtherBusiness || (before.storeId !== null && before.storeId !== storeId);
    if (hasMoved && place && !cache.isMutating(SWITCH_MUTATION))
      showSnackbar({ message: `You are in ${place.name} by now.` });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the user has switched
  useEffect(() => follow(), [orgId, storeId]);
  useFreshUser();
}

const MINUTE_MS = 60_000;

/**
 * Reloads the user when the app comes to the front, and after a 403, once a minute at most: another phone may have
 * switched, or they may have lost a permission, a store or their job.
 */
function useFreshUser() {
  const { refetchUser, isAppLocked } = useLocalAuth();
  const [returns, setReturns] = useState(0);
  useEffect(() => onActivityChange((activity) => activity === 'active' && setReturns((count) => count + 1)), []);
  const refresh = useEffectEvent(() => void refetchUser({ quiet: 'all' }).catch(() => undefined));
  useEffect(() => {
    if (returns && !isAppLocked) refresh();
  }, [returns, isAppLocked]);
  useEffect(() => {
    let refreshedAt = 0;
    return subscribeForbidden(() => {
      if (Date.now() - refreshedAt < MINUTE_MS) return;
      refreshedAt = Date.now();
      refresh();
    });
  }, []);
}
