/*
 * Walks one running app, opened as an owner, from page to page with `goTo` and checks the address
 * after each step. What a call leaves open is where the next one starts, so the order of the steps
 * matters.
 */
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { openApp } from '@/testing/open-page';
import { goTo } from './go-to';

test('opening a tab from another page shows the existing tab', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  // The expenses are an area with its own tabs.
  for (const page of [
    '/org/notifications',
    '/org/store',
    '/org/manager/expenses',
    '/org/pos',
    '/org/cart',
    '/org/profile',
  ] as const) {
    await act(async () => goTo(page));
    await waitFor(() => expect(app.path()).toBe(page));
  }
  // A second set of tabs opened above the first would bring another History tab along.
  expect(screen.getAllByRole('tab', { name: 'History' })).toHaveLength(1);
  expect(router.canDismiss()).toBe(false);

  await act(async () => goTo('/org/notifications'));
  // Without its groups this is "/org/store", so `goTo` finds it among its tabs and dismisses the
  // inbox above them.
  await act(async () => goTo('/(app)/(root)/org/(tabs)/store'));
  await waitFor(() => expect(app.path()).toBe('/org/store'));
  expect(router.canDismiss()).toBe(false);

  // The tab of the till has pages of its own.
  await act(async () => goTo('/org/pos/30001'));
  await waitFor(() => expect(app.path()).toBe('/org/pos/30001'));
  await act(async () => goTo('/org/store'));
  await waitFor(() => expect(app.path()).toBe('/org/store'));
});
