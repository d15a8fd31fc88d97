import type { AlertInput, AlertOperations } from './alert-context';

export interface AlertBridge
  extends Pick<
    AlertOperations,
    'showAlert' | 'showSnackbar' | 'showNetworkAlert' | 'showResponseAlert' | 'showBlockingAlert' | 'dismissAlert'
  > {
  readonly isAlertShowing: boolean;
  /** Not counting questions, which no message hides. */
  readonly isMessageShowing: boolean;
}

interface ApiErrorAlert {
  message: string;
  status?: number;
  isNetwork?: boolean;
  dedupeKey?: string;
}

let bridge: AlertBridge | null = null;
let takeMessageAway: (() => void) | undefined;

/** Lets code outside the screens raise alerts. Without a bridge nothing is shown. */
export function configureAlertBridge(next?: AlertBridge | null, takeAway?: () => void) {
  bridge = next ?? null;
  takeMessageAway = takeAway;
}

/** Removes the message about the last press, so that the user sees the result of this one. */
export const takeLastMessageAway = () => takeMessageAway?.();

/** At a sign-out: the next user of the phone must not read or answer them. */
export function dismissAllAlerts() {
  while (bridge?.isAlertShowing) bridge.dismissAlert();
}

export const isMessageShowing = () => bridge?.isMessageShowing ?? false;

const ACCESS_WORDS = ['require', 'permission', 'not allowed', 'denied'];

/** The screen itself explains a refusal for lack of rights. */
export function isExpectedAccessDenial(status: number | undefined, message: string) {
  const text = message.toLowerCase();
  return status === 403 && ACCESS_WORDS.some((word) => text.includes(word));
}

export function emitApiErrorAlert({ message, status, isNetwork, dedupeKey }: ApiErrorAlert) {
  if (!bridge || isExpectedAccessDenial(status, message)) return;
  if (isNetwork) {
    bridge.showNetworkAlert({
      title: 'Connection issue',
      message,
      variant: 'error',
      dedupeKey: dedupeKey ?? `network:${message}`,
      autoHideMs: 4500,
    });
  } else if (status !== undefined && status >= 500) {
    bridge.showResponseAlert({
      title: 'Server error',
      message,
      variant: 'error',
      dedupeKey: dedupeKey ?? `server:${status}:${message}`,
      autoHideMs: 4200,
    });
  } else if (status !== undefined && status >= 400) {
    bridge.showResponseAlert({
      title: status === 401 || status === 403 ? 'Authentication issue' : 'Request issue',
      message,
      variant: status === 404 ? 'info' : 'error',
      dedupeKey: dedupeKey ?? `request:${status}:${message}`,
      autoHideMs: 3800,
    });
  } else {
    bridge.showSnackbar({
      title: 'Error',
      message,
      variant: 'error',
      dedupeKey: dedupeKey ?? `generic:${message}`,
    });
  }
}

/** Returns false if an equal alert is open already. */
export const emitManagedAlert = (input: AlertInput): boolean => bridge?.showAlert(input) ?? false;
