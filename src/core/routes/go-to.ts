import { type Href, router } from 'expo-router';
import { store } from 'expo-router/build/global-state/store';
import { APP_ROUTES } from './app-routes';
import { withoutGroups } from './route-rules';

const TABS: string[] = ['/org', APP_ROUTES.orgPos, APP_ROUTES.orgStore, '/org/sales', APP_ROUTES.orgProfile];

/**
 * Opens any page from anywhere. A tab shows where it is: from a page that lies over the tabs, `navigate` alone would
 * open all of them once more, above that page.
 */
export function goTo(page: Href) {
  const path = withoutGroups(typeof page === 'string' ? page : page.pathname);
  const isInTabs = `/${store.getRouteInfo().segments.join('/')}/`.startsWith(`${APP_ROUTES.workspaceHome}/`);
  // Not both: a page with unsaved work may ask first, and be kept.
  if (TABS.includes(path) && !isInTabs && router.canDismiss()) router.dismissTo(page);
  else router.navigate(page);
}
