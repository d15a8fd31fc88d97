import { type Href, router } from 'expo-router';
import { store } from 'expo-router/build/global-state/store';
import { resolveHref } from 'expo-router/build/link/href';
import { findFocusedRoute } from 'expo-router/react-navigation';
import { useSyncExternalStore } from 'react';
import { isSame } from '../formats/lists';
import { createListeners } from '../listeners';
import { APP_ROUTES } from './app-routes';
import { withoutGroups } from './route-rules';

type State = Parameters<typeof findFocusedRoute>[0];

/** The pages of the outermost stack: the signed-in area, and pages that need no sign-in. */
export const openAreas = () => store.navigationRef.getRootState()?.routes[0]?.state?.routes[0]?.state?.routes ?? [];

/** Whether a page that needs no sign-in, such as a receipt, is open above the signed-in area. */
export const isOverSignedInArea = () =>
  openAreas()
    .slice(0, -1)
    .some(({ name }) => name === '(root)');

/** Whether the open page has exactly the parameters of a link. */
function hasParamsOf(page: Href) {
  const goal = store.linking?.getStateFromPath?.(resolveHref(page), store.linking.config);
  const [asked, open] = [goal, store.state].map((state) => state && findFocusedRoute(state as State)?.params);
  return isSame({ ...asked }, { ...open });
}

/**
 * Opens a page above the open one. `navigate` would replace the open page if only the parameters differ. A page without
 * sign-in above the signed-in area closes, since that area can only be open once.
 */
export function openAbove(page: Href) {
  if (isOverSignedInArea()) router.dismissTo(page);
  else if (hasParamsOf(page)) router.navigate(page);
  // From a tab, the page of a variant opens with the till beneath it.
  else router.push(page, { withAnchor: !router.canDismiss() });
}

let link: Href | null = null;
const { subscribe, tell } = createListeners();

/** Opens the page of a link or a notification in the signed-in area, as soon as the user is loaded. */
export function openLink(page: Href | null) {
  link = page;
  tell();
}

/** The page that will be opened. */
export const useLink = () => useSyncExternalStore(subscribe, () => link);

const TABS: string[] = ['/org', APP_ROUTES.orgPos, APP_ROUTES.orgStore, '/org/sales', APP_ROUTES.orgProfile];

/**
 * Opens any page from anywhere. For a tab, the pages above the tabs close first: `navigate` alone would open all tabs a
 * second time above them.
 */
export function goTo(page: Href) {
  const path = withoutGroups(typeof page === 'string' ? page : page.pathname);
  const isInTabs = `/${store.getRouteInfo().segments.join('/')}/`.startsWith(`${APP_ROUTES.workspaceHome}/`);
  if (TABS.includes(path) && !isInTabs && router.canDismiss()) router.dismissTo(page);
  else router.navigate(page);
}
