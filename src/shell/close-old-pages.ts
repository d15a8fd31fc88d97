import { store } from 'expo-router/build/global-state/store';
import { CommonActions } from 'expo-router/react-navigation';
import { openAreas } from '@/core/routes/go-to';

type Pages = { key?: string; index?: number; routes: OpenPage[] };
type OpenPage = { name: string; params?: object; state?: Pages };

/**
 * Closes every page of the workspace and opens the current tab anew, so that no form of the old organization stays
 * open.
 */
export function closeOldPages() {
  const area = (openAreas() as OpenPage[]).find(({ name }) => name === '(root)');
  const workspace = area?.state?.routes.find(({ name }) => name === 'org')?.state;
  if (!workspace) return;
  const tabs = workspace.routes.find(({ name }) => name === '(tabs)')?.state;
  const tab = tabs?.routes[tabs.index ?? 0]?.name;
  const routes: OpenPage[] = [{ name: '(tabs)', params: { screen: tab } }];
  // A locked app stays locked.
  routes.push(...workspace.routes.filter(({ name }) => name === 'unlock'));
  // The state needs all routes of `workspace`, or the router would go back to the page that opened the workspace.
  const state = { ...workspace, index: routes.length - 1, routes } as Parameters<typeof CommonActions.reset>[0];
  store.navigationRef.dispatch({ ...CommonActions.reset(state), target: workspace.key });
}
