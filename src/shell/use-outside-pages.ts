import { useQueryClient } from '@tanstack/react-query';
import { type Href, router } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import { isDeepEqual } from '@/core/formats/lists';
import { canAccessStore } from '@/core/permissions/roles';
import { routeId } from '@/core/requests/path-segment';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { clearOutsidePage, useOutsidePage } from '@/core/routes/go-to';
import { isOverSignedInArea, pageInView } from '@/core/routes/open-pages';
import { withoutGroups } from '@/core/routes/route-rules';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { useWriteReport } from '@/core/use-reported-write';
import { orgApi } from '@/organizations/api';
import { useWorkInStore } from '@/stores/use-work-in-store';

/**
 * Opens a page above the open one. If a public page, such as a receipt, lies over the signed-in area, it closes first:
 * that area can only be open once.
 */
export function openAbove(page: Href) {
  const { pathname, params } = typeof page === 'string' ? { pathname: page } : page;
  const address = withoutGroups(pathname);
  // A notification may lead to the page that the user is looking at. A link with an id in its text always opens: here the
  // address has the names of the parameters, as in "/org/customers/[customerId]".
  if (isDeepEqual({ pathname: address, params: { ...params } }, pageInView())) return;
  if (isOverSignedInArea()) {
    // Closes the public page and opens this one.
    router.dismissTo(page);
    return;
  }
  const isProductOfTill = address.startsWith(`${APP_ROUTES.orgPos}/`);
  const isNothingAboveTabs = !router.canDismiss();
  // The anchor puts the till beneath the product, for "back" to lead there.
  router.push(page, { withAnchor: isProductOfTill && isNothingAboveTabs });
}

/** The tabs "Sell" and "History" show the current store only: to see a different one, the user switches. */
const SHOWS_CURRENT_STORE = /^\/org\/(pos|sales)(\/|$)/;

/** The ids are 0 if the address doesn't name them. */
function readAddress(page: Href) {
  const [path = '', query] = (typeof page === 'string' ? page : page.pathname).split('?');
  const params: Record<string, unknown> =
    typeof page === 'string' ? Object.fromEntries(new URLSearchParams(query)) : { ...page.params };
  return { path: withoutGroups(path), storeId: routeId(params.storeId), orgId: routeId(params.orgId) };
}

/**
 * Opens the pages of `openFromOutside`, as soon as the app is unlocked. Runs only while a user is signed in. If a page belongs to
 * another organization or store of the user, asks first and then switches there.
 */
export function useOutsidePages() {
  const page = useOutsidePage();
  const { user, isAppLocked } = useLocalAuth();
  const site = useSiteContext();
  const cache = useQueryClient();
  const report = useWriteReport();
  const { path, storeId, orgId } = readAddress(page ?? '/');
  const workInStore = useWorkInStore(storeId);

  /** The business to which the page belongs, or undefined if that is the current one. */
  async function findOtherBusiness() {
    const isAboutThisBusiness = storeId
      ? storeId === site.storeId || canAccessStore(user, storeId)
      : orgId === 0 || orgId === site.orgId;
    if (isAboutThisBusiness) return undefined;
    const all = await cache.ensureQueryData({ queryKey: queryKeys.organization.list, queryFn: orgApi.list });
    const business = storeId
      ? all.find(({ stores }) => stores?.some(({ id }) => id === storeId))
      : all.find(({ id }) => id === orgId);
    // A store of this business that is closed to the user: the page itself says so.
    if (business?.id === site.orgId) return undefined;
    return business;
  }

  /** Returns false if the user wants to stay, or if the switch fails. */
  async function switchIfNeeded(): Promise<boolean> {
    const business = await findOtherBusiness();
    if (business) {
      return report(() => site.workIn(business.id, storeId), {
        ask: {
          title: 'Switch Organization',
          message: `This belongs to ${business.name}, another business of yours. Switch there to open it?`,
          confirmLabel: 'Switch',
        },
        failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
      });
    }
    if (storeId && SHOWS_CURRENT_STORE.test(path)) return workInStore();
    return true;
  }

  const open = useEffectEvent(async (wanted: Href) => {
    if (!(await switchIfNeeded())) return;
    // The Store tab shows the current store only, so a store that is named in the address opens on a page of its own.
    openAbove(storeId && path === APP_ROUTES.orgStore ? workspaceRoutes.storeDetail(storeId) : wanted);
  });
  useEffect(() => {
    if (!page || isAppLocked) return;
    // If the user's businesses could not be loaded, an alert has said so.
    void open(page).catch(() => undefined);
    clearOutsidePage();
  }, [page, isAppLocked]);
}
