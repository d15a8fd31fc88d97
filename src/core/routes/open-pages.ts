import type { useNavigationContainerRef } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';
import { withoutGroups } from './route-rules';

type Navigation = ReturnType<typeof useNavigationContainerRef>;
type Pages = { key?: string; index?: number; routes: OpenPage[] };
type OpenPage = { name: string; params?: object; state?: Pages };

let navigation: Navigation | null = null;

/** The root layout sets it, so that code outside of components can read which pages are open. */
export const setNavigation = (container: Navigation) => {
  navigation = container;
};

const allPages = () => navigation?.getRootState() as Pages | undefined;

/** The pages of the outermost stack: the signed-in area, and pages that need no sign-in. */
export const openAreas = (): OpenPage[] => allPages()?.routes[0]?.state?.routes[0]?.state?.routes ?? [];

/** Whether a page that needs no sign-in, such as a receipt, is open above the signed-in area. */
export const isOverSignedInArea = () =>
  openAreas()
    .slice(0, -1)
    .some(({ name }) => name === '(root)');

/** The open pages of the workspace: the tabs, and those above them. */
const workspacePages = () =>
  openAreas()
    .find(({ name }) => name === '(root)')
    ?.state?.routes.find(({ name }) => name === 'org')?.state;

/** Whether a page lies above the tabs. */
export const hasPagesAboveTabs = () => (workspacePages()?.routes.length ?? 0) > 1;

function addressOf(pages?: Pages): string {
  const page = pages?.routes[pages.index ?? 0];
  if (!page) return '';
  const name = page.name === '__root' || page.name === 'index' ? '' : `/${page.name}`;
  return withoutGroups(name) + addressOf(page.state);
}

/** The page that the user sees, with its parameters. Its address has their names: "/org/customers/[customerId]". */
export const pageInView = () => ({
  pathname: addressOf(allPages()),
  params: { ...(navigation?.getCurrentRoute() as OpenPage | undefined)?.params },
});

/**
 * Closes the pages of the workspace and opens the current tab anew, so that no form of the old organization stays
 * open.
 */
export function closeWorkspacePages() {
  const workspace = workspacePages();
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
