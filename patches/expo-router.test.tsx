import { act, screen } from '@testing-library/react-native';
import { router, Slot, useLocalSearchParams, usePathname } from 'expo-router';
import { getStateFromPath } from 'expo-router/build/fork/getStateFromPath';
import Tabs from 'expo-router/tabs';
import { renderRouter } from 'expo-router/testing-library';
import { type ReactNode, useLayoutEffect } from 'react';
import { Text } from 'react-native';

test('the router lists its routes once, and prefers the page in the group of the open page', () => {
  const listRoutes = jest.fn(() => ({ shared: 'shared' }));
  const group = (name: string) => ({
    path: name,
    get screens() {
      return listRoutes();
    },
  });
  const options = { screens: { __root: { path: '', screens: { '(a)': group('(a)'), '(b)': group('(b)') } } } };
  const groupFrom = (place: string[]) => getStateFromPath('/shared', options, place)?.routes[0]?.state?.routes[0]?.name;

  expect(groupFrom(['(a)', 'home'])).toBe('(a)');
  const reads = listRoutes.mock.calls.length;
  expect([['(b)', 'home'], ['(a)'], ['(b)']].map(groupFrom)).toEqual(['(b)', '(a)', '(b)']);
  expect(listRoutes).toHaveBeenCalledTimes(reads);
});

const drawn = jest.fn();
function Scene({ name, children }: { name: string; children: ReactNode }) {
  drawn(name);
  return children;
}
const Layout = () => (
  <Tabs
    screenOptions={{ lazy: false }}
    screenLayout={({ route, children }) => <Scene name={route.name}>{children}</Scene>}
  />
);
const Page = () => <Text>Shelf {useLocalSearchParams().shelf}</Text>;

test('a tab is drawn again when it opens or closes, not while it stays out of sight', async () => {
  await renderRouter({ _layout: Layout, index: Page, sell: Page, stock: Page });

  drawn.mockClear();
  await act(async () => router.navigate('./sell'));
  expect(drawn).toHaveBeenCalledWith('sell');
  expect(drawn).not.toHaveBeenCalledWith('stock');
  await act(async () => router.navigate('./stock?shelf=7'));
  expect(screen.getByText('Shelf 7')).toBeOnTheScreen();
});

let shownAddress = '';
function Frame() {
  shownAddress = usePathname();
  return <Slot />;
}
const opened = jest.fn();
function Till() {
  useLayoutEffect(() => opened(shownAddress), []);
  return null;
}

test('the layout around a page gets the new address together with the page', async () => {
  await renderRouter({ _layout: Frame, index: Page, till: Till });
  await act(async () => router.navigate('./till'));
  expect(opened.mock.calls).toEqual([['/till']]);
});
