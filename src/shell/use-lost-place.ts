import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { canAccessStore } from '@/core/permissions/roles';
import { watchRefusals } from '@/core/requests/refusals';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { isBlocked } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/workspace/site-context';

const PAUSE_MS = 60_000;

/**
 * Somebody may have deleted the store or the business meanwhile, or taken the user's job away. A refusal there gives
 * reason to ask, and whoever has lost their place goes where a new start would lead them.
 */
export function useLostPlace() {
  const router = useRouter();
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
    const isSuspended = user.current_org?.id === orgId && user.current_org.membership_status === 'suspended';
    const hasOrganization = user.current_org?.id === orgId && !isBlocked(user);
    if (hasOrganization && (!storeId || canAccessStore(user, storeId))) return;
    const name = (hasOrganization ? currentStore : currentOrg)?.name;
    const message = isSuspended ? `Your membership of ${name} is suspended.` : `You no longer work in ${name}.`;
    showResponseAlert({ title: 'No longer open to you', message, variant: 'info' });
    router.replace(APP_ROUTES.appIndex);
  });
  useEffect(() => watchRefusals((status, url) => void ask(status, url)), []);
}
