import { useQueryClient } from '@tanstack/react-query';
import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import { Alert } from 'react-native';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { MOVE } from '@/core/session/user-queries';
import { useSiteContext } from '@/core/workspace/site-context';

/** Whoever is led to another place by anything but their own switch on this phone is told: they sell there from now on. */
export function useOtherStore() {
  const cache = useQueryClient();
  const { user } = useLocalAuth();
  const { orgId, storeId, currentOrg } = useSiteContext();
  const last = useRef({ orgId, storeId });

  const tell = useEffectEvent(() => {
    const before = last.current;
    last.current = { orgId, storeId };
    const isElsewhere = before.orgId !== null && before.orgId !== orgId;
    const hasMoved = isElsewhere || (before.storeId !== null && before.storeId !== storeId);
    const place = isElsewhere ? currentOrg : getAccessibleStores(user).find(({ id }) => id === storeId);
    if (!hasMoved || !place || cache.isMutating(MOVE)) return;
    // No message that another one replaces: whoever misses it books in the wrong place.
    Alert.alert(`Another ${isElsewhere ? 'business' : 'store'} is open`, `You are in ${place.name} by now.`);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: told when the place changes
  useLayoutEffect(() => tell(), [orgId, storeId]);
}
