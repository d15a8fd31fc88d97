/*
 * Renders the provider with fake timers and follows alerts from the call that raises them to the
 * text on screen. Screen hands the operations out to the tests, which raise alerts from outside
 * React. Time moves when a test advances it, so hiding and the cooldown can be checked to within a
 * few hundred milliseconds.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';
import { Alert, View } from 'react-native';
import { emitManagedAlert } from './alert-bridge';
import { type AlertOperations, useAlertOperations, useConnection } from './alert-context';
import { AlertOutlet } from './alert-host';
import { AlertProvider } from './alert-provider';
import { createAlertStore, createDefaultAlert } from './alert-store';

let alerts: AlertOperations;

function Screen() {
  const value = useAlertOperations();
  useLayoutEffect(() => {
    alerts = value;
  });
  return null;
}

/**
 * Records the draws of Row, which reads the connection and the operations but no message.
 */
const draw = jest.fn();

function Row() {
  draw(useConnection(), useAlertOperations());
  return null;
}

const show = (raise: () => void) => act(async () => raise());
const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));

beforeEach(async () => {
  jest.useFakeTimers();
  await render(
    <AlertProvider>
      <Screen />
    </AlertProvider>,
  );
});
afterEach(() => jest.useRealTimers());

test('a new message replaces the last one and stays for its full time', async () => {
  await show(() => alerts.showSnackbar({ message: 'Saved' }));
  await pass(3000);
  await show(() => alerts.showSnackbar({ message: 'Could not print' }));
  expect(screen.queryByText('Saved')).toBeNull();
  // This is 3400 ms into the second message but 6400 ms after the first: a timer that wasn't
  // restarted would have fired at 3500.
  await pass(3400);
  expect(screen.getByText('Could not print')).toBeTruthy();
  await pass(200);
  expect(screen.queryByText('Could not print')).toBeNull();
});

test('the same message is not repeated while it shows or right after', async () => {
  const onDismiss = jest.fn();
  await show(() => {
    alerts.showSnackbar({ message: 'No reply', onDismiss });
    alerts.showSnackbar({ message: 'No reply', onDismiss });
  });
  await fireEvent.press(screen.getByLabelText('Dismiss'));
  expect(onDismiss).toHaveBeenCalledTimes(1);
  // Closing the message doesn't end the cooldown: the repeat is refused after 1000 ms and accepted
  // after 1300.
  await pass(1000);
  await show(() => alerts.showSnackbar({ message: 'No reply' }));
  expect(screen.queryByText('No reply')).toBeNull();
  await pass(300);
  await show(() => alerts.showSnackbar({ message: 'No reply' }));
  expect(screen.getByText('No reply')).toBeTruthy();
});

test('an open question stays while messages come and go, and the next one waits for its answer', async () => {
  const remove = jest.fn();
  await show(() => Alert.alert('Delete store?', 'This cannot be undone.', [{ text: 'Delete', onPress: remove }]));
  await show(() => {
    Alert.alert('Leave page?');
    emitManagedAlert({ message: 'Connection lost' });
    alerts.setAlert({ message: 'Still offline', variant: 'error' });
  });
  // Long enough for the message to hide itself; questions get no timer.
  await pass(10000);
  expect(screen.getByText('Delete store?')).toBeTruthy();
  expect(screen.queryByText('Leave page?')).toBeNull();

  await fireEvent.press(screen.getByText('Delete'));
  expect(remove).toHaveBeenCalledTimes(1);
  // Raised with a title alone, the text serves as title and message, yet is drawn once.
  expect(screen.getAllByText('Leave page?')).toHaveLength(1);
  await fireEvent.press(screen.getByText('OK'));
  expect(screen.queryByText('Leave page?')).toBeNull();
});

test('a double tap answers only one question', () => {
  const store = createAlertStore();
  store.operations.showAlert({ kind: 'native', message: 'Delete?' });
  store.operations.showAlert({ kind: 'native', message: 'Leave?' });
  const first = store.getState().questions[0] ?? createDefaultAlert();
  // The second call gets a record that is closed already, so it returns false and "Leave?" stays
  // open.
  expect([store.dismiss(first), store.dismiss(first)]).toEqual([true, false]);
  expect(store.getState().questions).toHaveLength(1);
});

test('a prompt waits for its required value, stays open when the answer is refused, and answers once', async () => {
  // Refuses the first answer and accepts the next, as the mock then returns undefined.
  const check = jest.fn().mockRejectedValueOnce(new Error('Wrong PIN'));
  let answer: unknown;
  // The braces keep the promise from being returned: show would wait for the answer, which comes
  // only after the presses further down.
  await show(() => {
    alerts.showPrompt({ message: 'Your PIN', onConfirm: check }).then((given) => {
      answer = given;
    });
  });
  await fireEvent.press(screen.getByText('Continue'));
  expect(check).not.toHaveBeenCalled();

  await fireEvent.changeText(screen.getByPlaceholderText('Enter value'), '1234');
  await fireEvent.press(screen.getByText('Continue'));
  expect(screen.getByText('Wrong PIN')).toBeTruthy();
  // A refused check leaves the promise pending, so the caller hears nothing yet.
  expect(answer).toBeUndefined();
  await fireEvent.press(screen.getByText('Continue'));
  expect(screen.queryByText('Your PIN')).toBeNull();
  expect(answer).toEqual({ confirmed: true, values: { value: '1234' } });
});

test("a message doesn't render components that only raise messages or read the connection", async () => {
  await screen.rerender(
    <AlertProvider>
      <Screen />
      <Row />
    </AlertProvider>,
  );
  // Forgets the draws caused by mounting Row.
  draw.mockClear();
  await show(() => alerts.showSnackbar({ message: 'Saved' }));
  expect(screen.getByText('Saved')).toBeTruthy();
  expect(draw).not.toHaveBeenCalled();
});

test('the topmost open modal shows the message instead of the screen', async () => {
  const sheet = (open: boolean) => (
    <AlertProvider>
      <Screen />
      {open ? (
        <View testID="window">
          <AlertOutlet />
        </View>
      ) : null}
    </AlertProvider>
  );
  // The function's name goes into the text, so the second message can't be dropped as a repeat of
  // the first.
  for (const raise of [alerts.showSnackbar, alerts.showNetworkAlert]) {
    await screen.rerender(sheet(true));
    const message = `Refused ${raise.name}`;
    await show(() => raise({ message }));
    expect(screen.getAllByText(message)).toHaveLength(1);
    expect(within(screen.getByTestId('window')).getByText(message)).toBeTruthy();
    await screen.rerender(sheet(false));
    // The message outlives the modal: with the outlet gone, the app's own window draws it.
    expect(screen.getAllByText(message)).toHaveLength(1);
  }
});
