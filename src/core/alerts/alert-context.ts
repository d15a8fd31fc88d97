import { createContext, useContext } from 'react';

export type AlertVariant = 'default' | 'success' | 'error' | 'info';
export type AlertMode = 'default' | 'prompt';
export type AlertKind = 'snackbar' | 'response' | 'banner' | 'prompt' | 'native';
export type AlertValues = Record<string, string>;

export interface AlertField {
  key: string;
  label?: string;
  placeholder?: string;
  secureTextEntry?: boolean;
  required?: boolean;
  defaultValue?: string;
}

export interface AlertButton {
  text?: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

export interface AlertAction {
  label: string;
  onPress?: (values?: AlertValues) => void | Promise<void>;
}

export interface AlertRecord {
  id: string;
  /** Alerts with the same key count as the same alert. */
  dedupeKey: string;
  cooldownMs: number;
  title: string;
  message: string;
  mode: AlertMode;
  kind: AlertKind;
  variant: AlertVariant;
  visible: boolean;
  blocking: boolean;
  autoHideMs: number;
  action?: AlertAction;
  fields: AlertField[];
  values: AlertValues;
  confirmLabel: string;
  cancelLabel: string;
  onConfirm?: (values: AlertValues) => void | Promise<void>;
  onClose?: () => void;
  onDismiss?: () => void;
  buttons?: AlertButton[];
  cancelable?: boolean;
}

export type AlertInput = Partial<AlertRecord>;

export interface PromptAnswer {
  confirmed: boolean;
  values: AlertValues;
}

export interface SetAlert {
  (patch: AlertInput): void;
  <Field extends keyof AlertRecord>(field: Field, value: AlertRecord[Field]): void;
}

/** Ways to raise and clear alerts. They stay the same functions for as long as the app runs. */
export interface AlertOperations {
  setAlert: SetAlert;
  showAlert: (input: AlertInput) => void;
  showSnackbar: (input: AlertInput) => void;
  showNetworkAlert: (input: AlertInput) => void;
  showResponseAlert: (input: AlertInput) => void;
  showBlockingAlert: (input: AlertInput) => void;
  showPrompt: (input: AlertInput) => Promise<PromptAnswer>;
  dismissAlert: () => void;
}

export interface AlertState extends AlertOperations {
  /** The open question, if there is one, else the message on screen. */
  alert: AlertRecord;
  isAlertShowing: boolean;
  isOnline: boolean;
  isServerReachable: boolean;
  showBackOnline: boolean;
}

export interface AlertContextValue extends AlertState {
  isPromptShowing: boolean;
  isSnackbarShowing: boolean;
}

export const AlertContext = createContext<AlertState | null>(null);

export function useAlert(): AlertContextValue {
  const state = useContext(AlertContext);
  if (!state) throw new Error('useAlert must be used within AlertProvider');
  const { alert } = state;
  return {
    ...state,
    isPromptShowing: alert.visible && alert.mode === 'prompt',
    isSnackbarShowing: alert.visible && alert.mode === 'default' && alert.kind !== 'banner',
  };
}
