import { act, screen, waitFor } from '@testing-library/react-native';
import { goTo } from '@/core/routes/go-to';
import { openApp } from '@/testing/open-page';

test('a form with unsaved work stays or goes as the user says, also when a tab is to open from above the tabs', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  await act(async () => goTo('/org/manager/store/form'));
  await app.type('Store name', 'Lekki');

  await act(async () => goTo('/org/pos'));
  await app.press('Cancel');
  await waitFor(() => expect(screen.queryByText('Discard changes?')).toBeNull());
  expect(app.path()).toBe('/org/manager/store/form');

  await act(async () => goTo('/org/pos'));
  await app.press('Discard');
  await waitFor(() => expect(app.path()).toBe('/org/pos'));
});

test('a window with unsaved work asks as its page would, also before it closes', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  await act(async () => goTo('/org/manager/expenses/vendors'));
  await app.press('Add new vendor');
  await app.type('Vendor name', 'Ikeja Water');
  await act(async () => goTo('/org/pos'));
  await app.press('Cancel');
  await app.press('Close');
  await app.press('Discard');
  await waitFor(() => expect(screen.queryByDisplayValue('Ikeja Water')).toBeNull());
  await act(async () => goTo('/org/pos'));
  await waitFor(() => expect(app.path()).toBe('/org/pos'));
});
