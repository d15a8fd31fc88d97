import { type Href, router } from 'expo-router';
import { useSyncExternalStore } from 'react';
import { createListeners } from '../listeners';
import { APP_ROUTES } from './app-routes';
import { hasPagesAboveTabs } from './open-pages';
import { withoutGroups } from './route-rules';

const TABS: string[] = ['/org', APP_ROUTES.orgPos, APP_ROUTES.orgStore, '/org/sales', APP_ROUTES.orgProfile];

/**
 * Opens a page from inside the app. For a tab, the pages above the tabs close first: `navigate` alone would open all
 * tabs a second time above them.
 */
export function goTo(page: Href) {
  const isTab = TABS.includes(withoutGroups(typeof page === 'string' ? page : page.pathname));
  if (isTab && hasPagesAboveTabs()) router.dismissTo(page);
  else router.navigate(page);
}

let outsidePage: Href | null = null;
const { subscribe, tell } = createListeners();

/**
 * Opens the page to which a link, a notification or a scanned receipt leads. It may belong to another business of the
 * user, so `shell/use-outside-pages` asks, switches there and then opens it above the open page.
 */
export function openFromOutside(page: Href) {
  outsidePage = page;
  tell();
}

export function clearOutsidePage() {
  outsidePage = null;
  tell();
}

/** The page that waits to be opened. */
export const useOutsidePage = () => useSyncExternalStore(subscribe, () => outsidePage);
