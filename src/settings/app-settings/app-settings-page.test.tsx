import { screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import { useAppSettings } from '@/core/display-settings';
import { QUERY_CACHE_STORAGE_KEY } from '@/core/storage/storage';
import { keyValueStore } from '@/device/key-value-store';
import { openPage } from '@/testing/open-page';
import { AppSettingsPage } from './app-settings-page';

const Total = () => <Text>{`Total ${useAppSettings().formatPrice(12500)}`}</Text>;

/** Another page can be opened while the settings are still being saved. */
function Pages() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <AppSettingsPage />
      <Text onPress={() => setIsOpen(true)}>Open another page</Text>
      {isOpen ? <Total /> : null}
    </>
  );
}

test('a number format shows on the next page before it is saved, and after a restart', async () => {
  const page = await openPage(Pages, { as: 'cashier' });
  await waitFor(() => expect(page.asked()).toContain('GET /app-settings/me/'));
  // The copy on the device has the old format.
  const kept = () => keyValueStore.get(QUERY_CACHE_STORAGE_KEY);
  await waitFor(async () => expect(await kept()).toMatch('"number_format":"full"'));
  const release = page.holdReplies('/app-settings/me/');
  await page.press(/^Number Format/);
  await page.press(/^Compact/);
  await page.press('Open another page');
  await page.see(/^Total .*12\.5K$/);
  release();
  await waitFor(() => expect(page.backend.data.appSettings.all()[0]?.number_format).toBe('compact'));
  await page.restart();
  await page.see('Compact');
});

test('after several quick choices the last one is saved, even if the first save is slow', async () => {
  const page = await openPage(Pages, { as: 'cashier' });
  page.backend.setFaults([{ method: 'PATCH', path: '/app-settings/me/', times: 1, delayMs: 300 }]);
  for (const range of ['7 days', '12 months', '90 days']) {
    await page.press(/^Default Date Range/);
    await page.press(range);
  }
  const saves = () => page.backend.calls.filter(({ method, status }) => method === 'PATCH' && status === 200);
  await waitFor(() => expect(saves()).toHaveLength(3));
  expect(page.backend.data.appSettings.all()[0]?.default_date_range).toBe('90d');
  await page.see('90 days');
});

test('a reply with one setting leaves the other settings unchanged', async () => {
  const page = await openPage(Pages, { as: 'cashier' });
  await page.press(/^Default Date Range/);
  await page.press('90 days');
  await waitFor(() => expect(page.backend.data.appSettings.all()[0]?.default_date_range).toBe('90d'));
  const body = { number_format: 'compact' };
  page.backend.setFaults([{ path: '/app-settings/me/', status: 200, body }]);
  await page.press(/^Number Format/);
  await page.press(/^Compact/);
  await waitFor(() => expect(page.backend.calls.at(-1)?.body).toEqual(body));
  await page.restart();
  await page.see('Compact');
  await page.see('90 days');
});

test('a chosen accent colour stays after a restart', async () => {
  const page = await openPage(Pages, { as: 'cashier' });
  await page.press('Teal');
  const isChosen = () => screen.getByLabelText('Teal').props.accessibilityState?.checked;
  await waitFor(() => expect(isChosen()).toBe(true));
  await page.restart();
  await page.see('Accent Color');
  await waitFor(() => expect(isChosen()).toBe(true));
});
