/*
 * Raises failures through the bridge and the report helpers and reads the result straight from a
 * store's state, with nothing rendered. The bridge is a module-level variable, so a new store is
 * connected before a test runs and disconnected after it; otherwise a message from one test could
 * satisfy the next.
 */
import { ApiError } from '@/core/requests/api-error';
import { configureAlertBridge, emitApiErrorAlert } from './alert-bridge';
import { createAlertStore } from './alert-store';
import { alertFailure, markShown, reportFailure } from './report-failure';

let store = createAlertStore();

beforeEach(() => {
  store = createAlertStore();
  configureAlertBridge(store);
});
afterEach(() => configureAlertBridge());

// In the first row 403 meets the word "permission" in any case, so nothing is shown; "Wrong store"
// has none of the access words. The network row has status 500 yet becomes a banner, because
// isNetwork is tested before the status. A missing status counts as 0 and ends as a snackbar.
test.each([
  [{ status: 403, message: 'You do not have Permission' }, undefined],
  [{ status: 403, message: 'Wrong store' }, ['response', 'Authentication issue', 'error', 3800]],
  [{ status: 404, message: 'Gone' }, ['response', 'Request issue', 'info', 3800]],
  [{ status: 502, message: 'Oops' }, ['response', 'Server error', 'error', 4200]],
  [{ status: 500, isNetwork: true, message: 'No line' }, ['banner', 'Connection issue', 'error', 4500]],
  [{ message: 'Odd' }, ['snackbar', 'Error', 'error', 3500]],
])('a failed call %j is shown as %j', (failure, expected) => {
  emitApiErrorAlert(failure);
  const { message } = store.getState();
  expect(message && [message.kind, message.title, message.variant, message.autoHideMs]).toEqual(expected);
});

test("a failure shows the backend's message, and only once", () => {
  const seen = new Error('Already told');
  markShown(seen);
  reportFailure(seen, 'Could not save');
  expect(store.getState().message).toBeUndefined();

  reportFailure(new Error('Out of stock'), 'Could not save');
  expect(store.getState().message).toMatchObject({ message: 'Out of stock', variant: 'error' });
  reportFailure(undefined, 'Could not save');
  expect(store.getState().message?.message).toBe('Could not save');
  // An ApiError with 502 shows neither its own text nor the fallback.
  reportFailure(new ApiError('Bad gateway', { status: 502 }), 'Could not save');
  expect(store.getState().message?.message).toMatch(/^No answer came/);
});

test('a failure stays on screen long enough to read it', () => {
  reportFailure(new Error('Out of stock'), '');
  const short = store.getState().message?.autoHideMs;
  // Ten repeats make 100 characters, 99 without the last space, and 5940 is 99 times 60.
  reportFailure(new Error('Too long. '.repeat(10)), '');
  expect([short, store.getState().message?.autoHideMs]).toEqual([3500, 5940]);
});

test('a failure at the till shows again after its dialog was closed', () => {
  alertFailure('Error', new Error('Out of stock'), '');
  store.operations.dismissAlert();
  alertFailure('Error', new Error('Out of stock'), '');
  expect(store.getState().questions).toHaveLength(1);
});
