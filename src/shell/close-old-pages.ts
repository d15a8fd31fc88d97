import { store } from 'expo-router/build/global-state/store';
import { CommonActions } from 'expo-router/react-navigation';
import { openAreas } from '@/core/routes/go-to';

type Pages = { key?: string; type?: string; index?: number; routes: OpenPage[] };
type OpenPage = { key?: string; name: string; state?: Pages };

/** The same tabs, each at its beginning but the one that stays. */
const begunAnew = ({ state, ...tabs }: OpenPage, stays?: OpenPage): OpenPage => ({
  ...tabs,
  state: state && {
    ...state,
    routes: state.routes.map((tab) => (tab === stays ? tab : { key: tab.key, name: tab.name })),
  },
});

/** The page on top of an area, without those beneath it. */
const topOf = (page: OpenPage): OpenPage =>
  page.state?.type === 'stack'
    ? { ...page, state: { ...page.state, index: 0, routes: page.state.routes.slice(-1).map(topOf) } }
    : page;

/**
 * Leaves the workspace with its tabs alone. `exceptLast`: the page on top stays. Nothing may ask whether it can be closed:
 * see `LostAccessContext`.
 */
export function closeOldPages({ exceptLast }: { exceptLast: boolean }) {
  const area = (openAreas() as OpenPage[]).find(({ name }) => name === '(root)');
  const workspace = area?.state?.routes.find(({ name }) => name === 'org')?.state;
  const last = workspace?.routes.at(-1);
  if (!last) return;
  const isTab = last.name === '(tabs)';
  const tabs = workspace?.routes.findLast(({ name }) => name === '(tabs)') ?? { name: '(tabs)' };
  const openTab = isTab && exceptLast ? last.state?.routes[last.state.index ?? 0] : undefined;
  const routes = [begunAnew(tabs, openTab)];
  if (!isTab && (exceptLast || last.name === 'unlock')) routes.push(topOf(last));
  const state = { ...workspace, index: routes.length - 1, routes } as Parameters<typeof CommonActions.reset>[0];
  store.navigationRef.dispatch({ ...CommonActions.reset(state), target: workspace?.key });
}
