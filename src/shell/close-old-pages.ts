import { store } from 'expo-router/build/global-state/store';
import { CommonActions } from 'expo-router/react-navigation';
import { openAreas } from '@/core/routes/go-to';

type Pages = { key?: string; index?: number; routes: OpenPage[] };
type OpenPage = { name: string; params?: object; state?: Pages };

/** Closes every page of the workspace and builds its open tab anew, so that nothing typed there is left. */
export function closeOldPages() {
  const area = (openAreas() as OpenPage[]).find(({ name }) => name === '(root)');
  const workspace = area?.state?.routes.find(({ name }) => name === 'org')?.state;
  if (!workspace) return;
  const tabs = workspace.routes.find(({ name }) => name === '(tabs)')?.state;
  const tab = tabs?.routes[tabs.index ?? 0]?.name;
  const routes: OpenPage[] = [{ name: '(tabs)', params: { screen: tab } }];
  // A locked app stays locked.
  routes.push(...workspace.routes.filter(({ name }) => name === 'unlock'));
  // A state without the rest of `workspace` would be replaced by the page with which the workspace was opened.
  const state = { ...workspace, index: routes.length - 1, routes } as Parameters<typeof CommonActions.reset>[0];
  store.navigationRef.dispatch({ ...CommonActions.reset(state), target: workspace.key });
}
