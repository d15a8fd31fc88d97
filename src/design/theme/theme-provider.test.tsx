/*
 * Runs the settings hook inside its provider, against the app's storage functions. The tests
 * follow a choice into storage, start from damaged or partial records, and switch the device's
 * mode. Each one waits for the stored record before it checks anything.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { useColorScheme } from 'react-native';
import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import { ThemeProvider, useAppThemeSettings } from './theme-provider';

/**
 * Must equal the key that the provider reads, or the records stored here would have no effect.
 */
const KEY = 'app.theme.preferences';

// Otherwise a theme stored by one test would be the start of the next.
beforeEach(() => removeStorage(KEY));

async function openSettings() {
  const { result } = await renderHook(useAppThemeSettings, { wrapper: ThemeProvider });
  await waitFor(() => expect(result.current.ready).toBe(true));
  return result;
}

test('a chosen theme applies at once and is stored', async () => {
  const settings = await openSettings();
  expect(settings.current).toMatchObject({ themeMode: 'system', primaryColor: 'indigo', secondaryColor: 'teal' });
  // Opening the settings doesn't store the defaults.
  expect(await getStorage(KEY)).toBeNull();

  // Both setters come from the same render, so this also checks that the second choice doesn't
  // undo the first.
  await act(async () => {
    settings.current.setThemeMode('dark');
    settings.current.setPrimaryColor('amber');
  });
  expect(settings.current.paperTheme).toMatchObject({ dark: true, colors: { primary: '#FFB77D' } });
  // The setters return nothing to wait for, so the record is polled.
  await waitFor(async () =>
    expect(await getStorage(KEY)).toEqual({ mode: 'dark', primary: 'amber', secondary: 'teal' }),
  );
});

// Fields fall back one by one: `slate` survives beside the unknown `night` and `pink`.
test.each([
  ['a list', ['dark'], { themeMode: 'system', primaryColor: 'indigo' }],
  [
    'unknown values',
    { mode: 'night', primary: 'pink', secondary: 'slate' },
    { themeMode: 'system', primaryColor: 'indigo', secondaryColor: 'slate' },
  ],
  ['one field', { mode: 'dark' }, { resolvedMode: 'dark', primaryColor: 'indigo', secondaryColor: 'teal' }],
])('a stored record that is %s still gives a theme', async (_name, stored, expected) => {
  await setStorage(KEY, stored);
  expect((await openSettings()).current).toMatchObject(expected);
});

test('the mode follows the device until the user picks one', async () => {
  const device = jest.mocked(useColorScheme).mockReturnValue('dark');
  const settings = await openSettings();
  expect(settings.current.resolvedMode).toBe('dark');
  await act(async () => settings.current.setThemeMode('light'));
  expect(settings.current.resolvedMode).toBe('light');
  // The mocked value would otherwise outlast this test.
  device.mockReturnValue('light');
});
