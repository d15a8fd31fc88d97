/*
 * Feeds stops straight into the `onChange` that the sheet gives to the kit, and checks which of
 * them reach `setOpen`.
 */
import KitBottomSheet from '@gorhom/bottom-sheet';
import { act, render } from '@testing-library/react-native';
import { PaperProvider } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { BottomSheet } from './bottom-sheet';

// Draws nothing, but records its props, from which the test takes `onChange`.
jest.mock('@gorhom/bottom-sheet', () => ({ __esModule: true, default: jest.fn(() => null) }));

const theme = buildTheme('light', 'indigo', 'teal');

test('a sheet reports that the user closed it only after it was open', async () => {
  const setOpen = jest.fn();
  await render(
    <PaperProvider theme={theme}>
      <BottomSheet open setOpen={setOpen} contained />
    </PaperProvider>,
  );
  const { onChange } = jest.mocked(KitBottomSheet as unknown as jest.Mock).mock.lastCall?.[0] ?? {};
  const rest = (...stops: number[]) => act(() => stops.forEach(onChange));

  // Neither the 0 before the sheet was open at 1 nor the -1 counts as closed by the user.
  await rest(0, 1, -1);
  expect(setOpen).not.toHaveBeenCalled();
  // From 1 to 0 is a close; the repeated 0 must not report it again.
  await rest(1, 0, 0);
  expect(setOpen.mock.calls).toEqual([[false]]);
  await rest(1, 0);
  expect(setOpen).toHaveBeenCalledTimes(2);
});
