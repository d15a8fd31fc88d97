import { isAppLocked } from '@/core/lock/app-locked';
import type { AlertInput } from './alert-context';
import type { AlertStore } from './alert-store';

type AlertBridge = Pick<AlertStore, 'operations' | 'dismiss' | 'getState'>;

let bridge: AlertBridge | undefined;

/** Lets code outside the screens raise alerts. Without a bridge nothing is shown. */
export function configureAlertBridge(next?: AlertBridge) {
  bridge = next;
}

/** Returns false if an equal alert is open already. */
export const emitManagedAlert = (input: AlertInput): boolean => bridge?.operations.showAlert(input) ?? false;

/** Not counting questions, which no message hides. */
export const isMessageShowing = () => Boolean(bridge?.getState().message);

/**
 * Removes the message about the last press, so that the user sees the result of this one. Banners about the connection
 * stay, and so do messages that arrived while the app was locked.
 */
export function dismissLastMessage() {
  const message = bridge?.getState().message;
  if (message && message.kind !== 'banner' && !isAppLocked()) bridge?.dismiss(message);
}

/** At a sign-out: the next user of the phone must not read or answer them. */
export function dismissAllAlerts() {
  const { questions = [], message } = bridge?.getState() ?? {};
  for (const alert of [...questions, message]) if (alert) bridge?.dismiss(alert);
}

const ACCESS_WORDS = ['require', 'permission', 'not allowed', 'denied'];

/** The screen itself explains a refusal for lack of rights. */
export function isExpectedAccessDenial(status: number | undefined, message: string) {
  const text = message.toLowerCase();
  return status === 403 && ACCESS_WORDS.some((word) => text.includes(word));
}

interface ApiErrorAlert {
  message: string;
  status?: number;
  isNetwork?: boolean;
  dedupeKey?: string;
}

export function emitApiErrorAlert({ message, status = 0, isNetwork, dedupeKey }: ApiErrorAlert) {
  if (!bridge || isExpectedAccessDenial(status, message)) return;
  const { showNetworkAlert, showResponseAlert, showSnackbar } = bridge.operations;
  const alert = { message, variant: 'error', dedupeKey } as const;
  if (isNetwork) {
    showNetworkAlert({ ...alert, title: 'Connection issue' });
  } else if (status >= 500) {
    showResponseAlert({ ...alert, title: 'Server error', autoHideMs: 4200 });
  } else if (status >= 400) {
    const title = status === 401 || status === 403 ? 'Authentication issue' : 'Request issue';
    showResponseAlert({ ...alert, title, variant: status === 404 ? 'info' : 'error', autoHideMs: 3800 });
  } else {
    showSnackbar({ ...alert, title: 'Error' });
  }
}
