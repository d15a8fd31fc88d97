import { useQueryClient } from '@tanstack/react-query';
import type { Href } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import { canAccessStore } from '@/core/permissions/roles';
import { routeId } from '@/core/requests/path-segment';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { openAbove, openLink, useLink } from '@/core/routes/go-to';
import { withoutGroups } from '@/core/routes/route-rules';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWriteReport } from '@/core/use-reported-write';
import { useSiteContext } from '@/core/workspace/site-context';
import { orgApi } from '@/organizations/api';
import { useWorkInStore } from '@/stores/use-work-in-store';

/** Tabs that show the current store only: to see a different one, the user switches. */
const WORKPLACE_TABS = /^\/org\/(pos|sales)(\/|$)/;

/** The organization and the store in the address of a page. */
function placeOf(link: Href) {
  const [path = '', query] = (typeof link === 'string' ? link : link.pathname).split('?');
  const params: Record<string, unknown> =
    typeof link === 'string' ? Object.fromEntries(new URLSearchParams(query)) : { ...link.params };
  const storeId = routeId(params.storeId);
  const opened = withoutGroups(path);
  return {
    storeId,
    orgId: routeId(params.orgId),
    isWorkplaceTab: WORKPLACE_TABS.test(opened),
    // The Store tab shows the current store only.
    page: storeId && opened === APP_ROUTES.orgStore ? workspaceRoutes.storeDetail(storeId) : link,
  };
}

/**
 * Opens the page of a link or a notification. If it belongs to another organization or store of the user, asks first
 * and then switches there.
 */
export function useLinks() {
  const link = useLink();
  const { user, isAppLocked } = useLocalAuth();
  const { orgId, storeId: workplace, workIn } = useSiteContext();
  const cache = useQueryClient();
  const report = useWriteReport();
  const place = placeOf(link ?? '/');
  const workInStore = useWorkInStore(place.storeId);

  async function findOtherBusiness() {
    if (place.storeId ? place.storeId === workplace || canAccessStore(user, place.storeId) : !place.orgId) return;
    const all = await cache.ensureQueryData({ queryKey: queryKeys.organization.list, queryFn: orgApi.list });
    const business = all.find(({ id, stores }) =>
      place.storeId ? stores?.some((store) => store.id === place.storeId) : id === place.orgId,
    );
    return business?.id === orgId ? undefined : business;
  }

  const follow = useEffectEvent(async () => {
    const business = await findOtherBusiness();
    const isThere = business
      ? await report(() => workIn(business.id, place.storeId), {
          ask: {
            title: 'Switch Organization',
            message: `This belongs to ${business.name}, another business of yours. Switch there to open it?`,
            confirmLabel: 'Switch',
          },
          failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
        })
      : !place.isWorkplaceTab || (await workInStore());
    if (isThere) openAbove(place.page);
  });
  useEffect(() => {
    if (!link || isAppLocked) return;
    // The failed read has shown its own alert.
    void follow().catch(() => undefined);
    openLink(null);
  }, [link, isAppLocked]);
}
