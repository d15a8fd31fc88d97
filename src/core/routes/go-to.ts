import { type Href, router, type useNavigationContainerRef } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';
import { useSyncExternalStore } from 'react';
import { isSame } from '../formats/lists';
import { createListeners } from '../listeners';
import { APP_ROUTES } from './app-routes';
import { withoutGroups } from './route-rules';

type Navigation = ReturnType<typeof useNavigationContainerRef>;

const pathOf = (page: Href) => withoutGroups(typeof page === 'string' ? page : page.pathname);

let navigation: Navigation | null = null;

/** The root layout sets it, so that code outside of components can read which pages are open. */
export const setNavigation = (container: Navigation) => {
  navigation = container;
};

type Pages = { key?: string; index?: number; routes: OpenPage[] };
type OpenPage = { name: string; params?: object; state?: Pages };

/** The pages of the outermost stack: the signed-in area, and pages that need no sign-in. */
export const openAreas = (): OpenPage[] =>
  (navigation?.getRootState() as Pages | undefined)?.routes[0]?.state?.routes[0]?.state?.routes ?? [];

/** The open pages of the workspace: the tabs, and those above them. */
const openWorkspace = () =>
  openAreas()
    .find(({ name }) => name === '(root)')
    ?.state?.routes.find(({ name }) => name === 'org')?.state;

/** Whether a page that needs no sign-in, such as a receipt, is open above the signed-in area. */
export const isOverSignedInArea = () =>
  openAreas()
    .slice(0, -1)
    .some(({ name }) => name === '(root)');

/** The address of the open page with its parameters' names, such as "/org/customers/[customerId]". */
function openPath(pages?: Pages): string {
  const page = pages?.routes[pages.index ?? 0];
  if (!page) return '';
  const name = page.name === '__root' || page.name === 'index' ? '' : `/${page.name}`;
  return withoutGroups(name) + openPath(page.state);
}

/** Whether a notification leads to the page that is open already. */
function isOpen(page: Href): boolean {
  const open = openPath(navigation?.getRootState() as Pages | undefined);
  if (typeof page === 'string' || withoutGroups(page.pathname) !== open) return false;
  return isSame({ ...page.params }, { ...(navigation?.getCurrentRoute() as OpenPage | undefined)?.params });
}

/**
 * Opens a page above the open one. A page without sign-in above the signed-in area closes, since that area can only be
 * open once.
 */
export function openAbove(page: Href) {
  if (isOpen(page)) return;
  if (isOverSignedInArea()) router.dismissTo(page);
  // From a tab, a variant of the till opens with the till beneath it.
  else router.push(page, { withAnchor: pathOf(page).startsWith(`${APP_ROUTES.orgPos}/`) && !router.canDismiss() });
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
  if (TABS.includes(pathOf(page)) && (openWorkspace()?.routes.length ?? 0) > 1) router.dismissTo(page);
  else router.navigate(page);
}

/**
 * Closes the pages of the workspace and opens the current tab anew, so that no form of the old organization stays
 * open.
 */
export function closeWorkspacePages() {
  const workspace = openWorkspace();
  if (!workspace) return;
  const tabs = workspace.routes.find(({ name }) => name === '(tabs)')?.state;
  const tab = tabs?.routes[tabs.index ?? 0]?.name;
  const routes: OpenPage[] = [{ name: '(tabs)', params: { screen: tab } }];
  // A locked app stays locked, and the inbox has the notifications of all organizations.
  routes.push(...workspace.routes.filter(({ name }) => name === 'notifications' || name === 'unlock'));
  // The state needs all routes of `workspace`, or the router would go back to the page that opened the workspace.
  const state = { ...workspace, index: routes.length - 1, routes } as Parameters<typeof CommonActions.reset>[0];
  navigation?.dispatch({ ...CommonActions.reset(state), target: workspace.key });
}
