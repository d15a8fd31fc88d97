import { ApiError } from '@/core/requests/api-error';
import { configureAlertBridge, emitApiErrorAlert } from './alert-bridge';
import { createAlertSlots } from './alert-slots';
import { alertFailure, markTold, reportFailure } from './report-failure';

let slots = createAlertSlots();

beforeEach(() => {
  slots = createAlertSlots();
  configureAlertBridge(slots.bridge);
});
afterEach(() => configureAlertBridge());

test.each([
  [{ status: 403, message: 'You do not have Permission' }, undefined],
  [{ status: 403, message: 'Wrong store' }, ['response', 'Authentication issue', 'error', 3800]],
  [{ status: 404, message: 'Gone' }, ['response', 'Request issue', 'info', 3800]],
  [{ status: 502, message: 'Oops' }, ['response', 'Server error', 'error', 4200]],
  [{ status: 500, isNetwork: true, message: 'No line' }, ['banner', 'Connection issue', 'error', 4500]],
  [{ message: 'Odd' }, ['snackbar', 'Error', 'error', 3500]],
])('a failed call %j is shown as %j', (failure, expected) => {
  emitApiErrorAlert(failure);
  const { visible, kind, title, variant, autoHideMs } = slots.getState().message;
  expect(visible ? [kind, title, variant, autoHideMs] : undefined).toEqual(expected);
});

test("a failure shows the backend's message, and only once", () => {
  const seen = new Error('Already told');
  markTold(seen);
  reportFailure(seen, 'Could not save');
  expect(slots.getState().message.visible).toBe(false);

  reportFailure(new Error('Out of stock'), 'Could not save');
  expect(slots.getState().message).toMatchObject({ message: 'Out of stock', variant: 'error' });
  reportFailure(undefined, 'Could not save');
  expect(slots.getState().message.message).toBe('Could not save');
  reportFailure(new ApiError('Bad gateway', { status: 502 }), 'Could not save');
  expect(slots.getState().message.message).toMatch(/^No answer came/);
});

test('a failure stays on screen long enough to read it', () => {
  reportFailure(new Error('Out of stock'), '');
  const short = slots.getState().message.autoHideMs;
  reportFailure(new Error('Too long. '.repeat(10)), '');
  expect([short, slots.getState().message.autoHideMs]).toEqual([3500, 5940]);
});

test('a failure at the till shows again after its dialog was closed', () => {
  alertFailure('Error', new Error('Out of stock'), '');
  slots.operations.dismissAlert();
  alertFailure('Error', new Error('Out of stock'), '');
  expect(slots.getState().questions).toHaveLength(1);
});
