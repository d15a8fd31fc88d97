import { act, screen, waitFor } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import Tabs from 'expo-router/tabs';
import { renderRouter } from 'expo-router/testing-library';
import { openApp } from '@/testing/open-page';
import { goTo } from './go-to';

const Page = () => null;
const WithTabs = () => <Tabs />;

test('a tab opens only once, also from an area with its own tabs', async () => {
  const org = '(app)/(root)/org';
  const app = renderRouter(
    {
      [`${org}/_layout`]: () => <Stack />,
      [`${org}/(tabs)/_layout`]: WithTabs,
      [`${org}/(tabs)/index`]: Page,
      [`${org}/(tabs)/pos`]: Page,
      [`${org}/area/(tabs)/_layout`]: WithTabs,
      [`${org}/area/(tabs)/index`]: Page,
    },
    { initialUrl: '/org' },
  );
  await app;
  await act(async () => goTo('/org/area' as '/'));
  expect(app.getPathname()).toBe('/org/area');
  await act(async () => goTo('/org/pos'));
  expect(app.getPathname()).toBe('/org/pos');
  expect(router.canDismiss()).toBe(false);
});

test('opening a tab from another page shows the existing tab', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  for (const page of ['/org/notifications', '/org/store', '/org/pos', '/org/cart', '/org/profile'] as const) {
    await act(async () => goTo(page));
    await waitFor(() => expect(app.path()).toBe(page));
  }
  expect(screen.getAllByRole('tab', { name: 'History' })).toHaveLength(1);
  expect(router.canDismiss()).toBe(false);

  await act(async () => goTo('/org/notifications'));
  await act(async () => goTo('/(app)/(root)/org/(tabs)/store'));
  await waitFor(() => expect(app.path()).toBe('/org/store'));
  expect(router.canDismiss()).toBe(false);

  // The tab of the till has pages of its own.
  await act(async () => goTo('/org/pos/30001'));
  await waitFor(() => expect(app.path()).toBe('/org/pos/30001'));
  await act(async () => goTo('/org/store'));
  await waitFor(() => expect(app.path()).toBe('/org/store'));
});
