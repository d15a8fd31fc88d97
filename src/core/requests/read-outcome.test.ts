import { configureAlertBridge, emitManagedAlert } from '@/core/alerts/alert-bridge';
import { createAlertSlots } from '@/core/alerts/alert-slots';
import { reportFailure } from '@/core/alerts/report-failure';
import { noReplyError } from './api-error';
import { readOutcome } from './read-outcome';
import type { ApiReply } from './send-request';

const refused = (status: number) => ({ reply: { ok: false, status, data: {} } as ApiReply });

test.each([
  ['no reply', { error: noReplyError(undefined, true) }, 'Connection issue'],
  ['a failing backend', refused(500), 'Server error'],
  ['a refusal', refused(404), 'Request issue'],
])('after %s, a page that could not be loaded anew leaves what came of a press to be read', (_, answer, title) => {
  const slots = createAlertSlots();
  configureAlertBridge(slots.bridge);
  const shown = () => slots.getState().message.title;
  const read = () => {
    try {
      readOutcome({ session: 'valid', ...answer }, { dedupeKey: 'a-read' });
    } catch (error) {
      return error;
    }
  };
  emitManagedAlert({ title: 'Saved', message: 'The price is set.', variant: 'success' });
  const untold = read();
  expect(shown()).toBe('Saved');
  // It may have come of the next press, which then tells of it.
  reportFailure(untold, 'Not opened', 'Not opened');
  expect(shown()).not.toBe('Saved');

  slots.operations.dismissAlert();
  const told = read();
  expect(shown()).toBe(title);
  reportFailure(told, 'Not opened', 'Not opened');
  expect(shown()).toBe(title);
  configureAlertBridge();
});
