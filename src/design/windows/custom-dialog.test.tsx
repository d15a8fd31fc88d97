/*
 * Checks three promises of the dialog: no second press while it is busy, the latest opened on top,
 * and content that lasts through the closing animation. Each test renders once and then changes
 * props with `rerender`, since the dialog has to live through the change.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Animated } from 'react-native';
import { PaperProvider, Text } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { CustomDialog } from './custom-dialog';

const theme = buildTheme('light', 'indigo', 'teal');

test('a busy dialog ignores a second press, but can be closed', async () => {
  const onPress = jest.fn();
  const onHide = jest.fn();
  const dialog = (loading: boolean) => (
    <PaperProvider theme={theme}>
      <CustomDialog visible onHide={onHide} title="New customer" okButton={{ label: 'Save', onPress, loading }} />
    </PaperProvider>
  );
  await render(dialog(false));
  await fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  await screen.rerender(dialog(true));
  await fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  // One call, from the press before `loading`; the press on the busy button added none.
  expect(onPress).toHaveBeenCalledTimes(1);
  await fireEvent.press(screen.getByRole('button', { name: 'Cancel' }));
  expect(onHide).toHaveBeenCalledTimes(1);
});

test('the dialog that opened last is on top', async () => {
  // The dialog that opens later comes first in the code, so the order of the elements alone would
  // put it beneath.
  const dialogs = (second: boolean) => (
    <PaperProvider theme={theme}>
      <CustomDialog visible={second} onHide={jest.fn()} content={<Text>Are you sure?</Text>} />
      <CustomDialog visible onHide={jest.fn()} content={<Text>Edit store</Text>} />
    </PaperProvider>
  );
  await render(dialogs(false));
  await screen.rerender(dialogs(true));
  // The texts are found in the order of the tree, where what comes later is drawn above.
  expect(screen.getAllByText(/Are you sure|Edit store/).map((text) => text.props.children)).toEqual([
    'Edit store',
    'Are you sure?',
  ]);
});

test('a closing dialog keeps its content', async () => {
  const dialog = (visible: boolean, name: string) => (
    <PaperProvider theme={theme}>
      <CustomDialog visible={visible} onHide={jest.fn()} content={<Text>{name}</Text>} />
    </PaperProvider>
  );
  await render(dialog(true, 'Night guard'));
  // In tests, the closing animation never ends.
  const fading = jest
    .spyOn(Animated, 'timing')
    .mockReturnValue({ start: jest.fn(), stop: jest.fn(), reset: jest.fn() });
  // The name is emptied in the same render that closes the dialog, as when a caller clears its
  // selection. The old name must stay until the animation ends.
  await screen.rerender(dialog(false, ''));
  // A closing dialog may already count as hidden, and the query would skip it without this option.
  expect(screen.getByText('Night guard', { includeHiddenElements: true })).toBeTruthy();
  fading.mockRestore();
});
