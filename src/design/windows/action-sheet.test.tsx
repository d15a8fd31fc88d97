/*
 * Takes the deletion sheet through its states in one run: not ticked, ticked, running, and with a
 * tick that isn't required. The sheet holds none of these itself, so each state is a new render
 * with other props. The count of `onPress` adds up over the whole test.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { PaperProvider } from 'react-native-paper';
import type { StateAction } from '@/design/buttons/state-action';
import { buildTheme } from '@/design/theme/theme';
import { type ActionConsent, DeleteActionModal } from './action-sheet';

const theme = buildTheme('light', 'indigo', 'teal');

test("a deletion needs the tick, runs once and can't be closed while it runs", async () => {
  const onPress = jest.fn();
  // Starts from an unticked, required consent; a test step overrides just what differs.
  const sheet = (consent: Partial<ActionConsent>, okAction: Partial<StateAction> = {}) => (
    <PaperProvider theme={theme}>
      <DeleteActionModal
        visible
        onClose={jest.fn()}
        title="Delete the store in Ikeja"
        consent={{ label: 'I understand', checked: false, onChange: jest.fn(), ...consent }}
        okAction={{ label: 'Delete Store', onPress, ...okAction }}
      />
    </PaperProvider>
  );
  const pressDelete = () => fireEvent.press(screen.getByRole('button', { name: 'Delete Store' }));

  await render(sheet({}));
  await pressDelete();
  expect(onPress).not.toHaveBeenCalled();

  await screen.rerender(sheet({ checked: true }));
  expect(screen.getByRole('button', { name: 'Close' })).toBeTruthy();
  await pressDelete();
  // Stands for the caller, which sets `loading` once its deletion has begun. The press that
  // follows must leave the count at 1.
  await screen.rerender(sheet({ checked: true }, { loading: true }));
  await pressDelete();
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(screen.queryByRole('button', { name: 'Close' })).toBeNull();

  // Still unticked, but `required: false` lets the press through, which makes it 2.
  await screen.rerender(sheet({ required: false }));
  await pressDelete();
  expect(onPress).toHaveBeenCalledTimes(2);
});
