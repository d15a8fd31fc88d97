import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { queryKeys } from '@/core/cache/query-keys';
import { readAnew } from '@/core/cache/read-anew';
import { canAccessStore } from '@/core/permissions/roles';
import { watchRefusals } from '@/core/requests/refusals';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { isBlocked, lossText } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/workspace/site-context';
import { orgApi } from '@/organizations/api';

const PAUSE_MS = 60_000;

/**
 * Somebody may have deleted the store or the business meanwhile, or taken the user's job away. A refusal there gives
 * reason to ask, and whoever has lost their place goes where a new start would lead them.
 */
export function useLostPlace() {
  const router = useRouter();
  const cache = useQueryClient();
  const { showResponseAlert } = useAlertOperations();
  const { refetchUser } = useLocalAuth();
  const { orgId, storeId, currentOrg, currentStore } = useSiteContext();
  const lastAsked = useRef(0);

  const ask = useEffectEvent(async (status: number, url: string) => {
    const isAbout = (place: string) => `${url}/`.includes(`/${place}/`);
    const isHere = status === 403 || isAbout(`stores/${storeId}`) || isAbout(`organizations/${orgId}`);
    if (!orgId || !isHere || Date.now() - lastAsked.current < PAUSE_MS) return;
    lastAsked.current = Date.now();

    const user = await refetchUser().catch(() => null);
    if (!user) return;
    const { current_org: now } = user;
    if (now && now.id !== orgId) {
      // Led there by another phone, they may still work here too.
      const own = await readAnew(cache, queryKeys.organization.list, orgApi.list).catch(() => null);
      if (!own || own.some(({ id }) => id === orgId)) return;
    }
    const hasOrganization = now?.id === orgId && !isBlocked(user);
    if (hasOrganization && (!storeId || canAccessStore(user, storeId))) return;
    const isSuspended = now?.id === orgId && now.membership_status === 'suspended';
    const message = lossText((hasOrganization ? currentStore : currentOrg)?.name, isSuspended);
    showResponseAlert({ title: 'No longer open to you', message, variant: 'info' });
    router.replace(APP_ROUTES.appIndex);
  });
  useEffect(() => watchRefusals((status, url) => void ask(status, url)), []);
}
