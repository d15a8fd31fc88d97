/*
 * Sets up one alert store and one connection state for the tree and routes outside sources into
 * them. The bridge and the platform's Alert.alert both lead to the store's operations while the
 * provider is mounted, and are undone when it unmounts. Screens reach the store through context,
 * and the host after them draws what it holds.
 */
import { type ReactNode, useLayoutEffect, useState } from 'react';
import { Alert } from 'react-native';
import { configureAlertBridge } from './alert-bridge';
import { type AlertOperations, AlertStoreContext, ConnectionContext } from './alert-context';
import { AppAlertHost } from './alert-host';
import { type AlertStore, createAlertStore } from './alert-store';
import { CONNECTED, type Connectivity, watchConnectivity } from './connectivity';

/**
 * Read at module load, before the override below replaces it, so that the cleanup can put it back.
 */
const platformAlert = Alert.alert;

/** Shows the platform's alerts (`Alert.alert`) as dialogs of the app, until the returned function is called. */
function installNativeAlertOverride(showAlert: AlertOperations['showAlert']): () => void {
  Alert.alert = (title, message, buttons, options) => {
    // The message falls back to the title and then to a space, so it is not empty. With no
    // cooldown the same question may come again right after its answer.
    showAlert({
      title: title || undefined,
      message: message || title || ' ',
      kind: 'native',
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

interface AlertSourcesProps {
  store: AlertStore;
  onConnectivity: (connectivity: Connectivity) => void;
}

/** Rendered before the screens, so that its effects run first and alerts raised by a first screen are not lost. */
function AlertSources({ store, onConnectivity }: AlertSourcesProps) {
  useLayoutEffect(() => {
    configureAlertBridge(store);
    const restoreNativeAlert = installNativeAlertOverride(store.operations.showAlert);
    return () => {
      restoreNativeAlert();
      configureAlertBridge();
    };
  }, [store]);
  // The setter passed in keeps its identity, so the watch isn't restarted when the connection
  // changes.
  useLayoutEffect(() => watchConnectivity(onConnectivity), [onConnectivity]);
  return null;
}

export function AlertProvider({ children }: { children?: ReactNode }) {
  const [store] = useState(createAlertStore);
  const [connectivity, setConnectivity] = useState(CONNECTED);

  return (
    <AlertStoreContext value={store}>
      <ConnectionContext value={connectivity}>
        <AlertSources store={store} onConnectivity={setConnectivity} />
        {children}
        <AppAlertHost store={store} />
      </ConnectionContext>
    </AlertStoreContext>
  );
}
