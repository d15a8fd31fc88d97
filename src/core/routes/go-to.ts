import { type Href, router } from 'expo-router';
import { APP_ROUTES } from './app-routes';

const TABS: string[] = ['/org', APP_ROUTES.orgPos, APP_ROUTES.orgStore, '/org/sales', APP_ROUTES.orgProfile];

/**
 * Opens any page from anywhere. A tab shows where it is: from a page that lies over the tabs, `navigate` alone would
 * open all of them once more, above that page.
 */
export function goTo(page: Href) {
  if (TABS.includes(typeof page === 'string' ? page : page.pathname)) router.dismissTo(page);
  // From one tab to another there was nothing to dismiss.
  router.navigate(page);
}
