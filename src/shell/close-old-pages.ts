import { store } from 'expo-router/build/global-state/store';
import { CommonActions } from 'expo-router/react-navigation';
import { openAreas } from '@/core/routes/go-to';

type OpenPage = { name: string; params?: object; state?: { key?: string; index?: number; routes: OpenPage[] } };

const openIn = ({ state }: OpenPage) => state?.routes[state.index ?? 0];

/** What an area is given to begin at this page. */
const beginningAt = (page: OpenPage): object => {
  const inner = openIn(page);
  return { screen: page.name, params: inner ? beginningAt(inner) : page.params };
};

/**
 * Leaves the workspace with its tabs alone, as they are when one begins there. `exceptLast`: the page on top stays.
 * Nothing may ask whether it can be closed: see `LostAccessContext`.
 */
export function closeOldPages({ exceptLast }: { exceptLast: boolean }) {
  const area = (openAreas() as OpenPage[]).find(({ name }) => name === '(root)');
  const workspace = area?.state?.routes.find(({ name }) => name === 'org');
  const last = workspace && openIn(workspace);
  if (!last) return;
  const tab = (last.name === '(tabs)' && openIn(last)) || { name: 'index' };
  const tabs = { name: '(tabs)', params: beginningAt(exceptLast ? tab : { name: tab.name }) };
  const staysOnTop = last.name === 'unlock' || (exceptLast && last.name !== tabs.name);
  const state = { routes: staysOnTop ? [tabs, last] : [tabs] } as Parameters<typeof CommonActions.reset>[0];
  store.navigationRef.dispatch({ ...CommonActions.reset(state), target: workspace.state?.key });
}
