import { useQueryClient } from '@tanstack/react-query';
import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { MOVE } from '@/core/session/user-queries';
import { useSiteContext } from '@/core/workspace/site-context';

/** Whoever is led to another store by anything but their own switch on this phone is told: they sell there from now on. */
export function useOtherStore() {
  const cache = useQueryClient();
  const { showResponseAlert } = useAlertOperations();
  const { user } = useLocalAuth();
  const { orgId, storeId } = useSiteContext();
  const last = useRef({ orgId, storeId });

  const tell = useEffectEvent(() => {
    const before = last.current;
    last.current = { orgId, storeId };
    const hasMoved = before.orgId === orgId && before.storeId !== null && before.storeId !== storeId;
    const store = getAccessibleStores(user).find(({ id }) => id === storeId);
    if (!hasMoved || !store || cache.isMutating(MOVE)) return;
    showResponseAlert({
      title: 'Another store is open',
      message: `You are in ${store.name} by now.`,
      variant: 'info',
    });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: told when the place changes
  useLayoutEffect(() => tell(), [orgId, storeId]);
}
