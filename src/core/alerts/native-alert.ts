import { Alert } from 'react-native';
import type { AlertOperations } from './alert-context';

const platformAlert = Alert.alert;

/** Shows the platform's alerts (`Alert.alert`) as dialogs of the app, until the returned function is called. */
export function installNativeAlertOverride(showAlert: AlertOperations['showAlert']): () => void {
  Alert.alert = (title, message, buttons, options) => {
    showAlert({
      title: title || undefined,
      message: message || title || ' ',
      kind: 'native',
      mode: 'default',
      blocking: true,
      cooldownMs: 0,
      buttons: buttons?.map(({ text, style, onPress }) => ({ text, style, onPress: onPress && (() => onPress()) })),
      cancelable: options?.cancelable !== false,
      onDismiss: options?.onDismiss,
    });
  };
  return () => {
    Alert.alert = platformAlert;
  };
}
