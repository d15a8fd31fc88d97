import { createContext, use, useSyncExternalStore } from 'react';
import { useIsAppLocked } from '@/core/lock/app-locked';
import type { AlertStore } from './alert-store';
import { CONNECTED, type Connectivity } from './connectivity';

export type AlertVariant = 'default' | 'success' | 'error' | 'info';
type AlertMode = 'default' | 'prompt';
type AlertKind = 'snackbar' | 'response' | 'banner' | 'prompt' | 'native';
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

interface AlertAction {
  label: string;
  onPress?: (values?: AlertValues) => void | Promise<void>;
}

export interface AlertRecord {
  id: string;
  /** An alert is dropped while one with an equal key is open, and for `cooldownMs` after it was shown. */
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

/** Functions that raise and clear alerts. They never change while the app runs. */
export interface AlertOperations {
  /** Changes the message on screen, or shows a new one. */
  setAlert: (patch: AlertInput) => void;
  /** Returns false if an equal alert is open already. */
  showAlert: (input: AlertInput) => boolean;
  showSnackbar: (input: AlertInput) => void;
  showNetworkAlert: (input: AlertInput) => void;
  showResponseAlert: (input: AlertInput) => void;
  showBlockingAlert: (input: AlertInput) => void;
  showPrompt: (input: AlertInput) => Promise<PromptAnswer>;
  dismissAlert: () => void;
}

export const ConnectionContext = createContext<Connectivity>(CONNECTED);

/** The state of the connection. Reading it causes no rendering when a message appears. */
export const useConnection = () => use(ConnectionContext);

export const AlertStoreContext = createContext<AlertStore | null>(null);

/** Functions that raise alerts. Using them causes no rendering. */
export function useAlertOperations(): AlertOperations {
  const store = use(AlertStoreContext);
  if (!store) throw new Error('useAlertOperations must be used within AlertProvider');
  return store.operations;
}

/** The question and the message on screen. While the app is locked, nobody may read or answer them. */
export function useShownAlerts({ subscribe, getState }: AlertStore) {
  const { questions, message, windows } = useSyncExternalStore(subscribe, getState, getState);
  return useIsAppLocked() ? { windows } : { question: questions[0], message, windows };
}
