import { type ReactNode, useLayoutEffect, useState } from 'react';
import { isAppLocked } from '@/core/lock/app-locked';
import { configureAlertBridge } from './alert-bridge';
import { ConnectionContext } from './alert-context';
import { AppAlertHost } from './alert-host';
import { type AlertSlots, createAlertSlots } from './alert-slots';
import { CONNECTED, type Connectivity, watchConnectivity } from './connectivity';
import { installNativeAlertOverride } from './native-alert';
import { AlertSlotsContext } from './use-alert-slots';

interface AlertSourcesProps {
  slots: AlertSlots;
  onConnectivity: (connectivity: Connectivity) => void;
}

/** Rendered before the screens, so that its effects run first and alerts raised by a first screen are not lost. */
function AlertSources({ slots, onConnectivity }: AlertSourcesProps) {
  useLayoutEffect(() => {
    configureAlertBridge(slots.bridge, () => {
      const { message } = slots.getState();
      // A press removes messages, but not a banner about the connection, nor messages that arrived while the app was
      // locked.
      if (message.visible && message.kind !== 'banner' && !isAppLocked()) slots.dismissMessage(message);
    });
    const restoreNativeAlert = installNativeAlertOverride(slots.operations.showAlert);
    return () => {
      restoreNativeAlert();
      configureAlertBridge();
    };
  }, [slots]);
  useLayoutEffect(() => watchConnectivity(onConnectivity), [onConnectivity]);
  return null;
}

export function AlertProvider({ children }: { children?: ReactNode }) {
  const [slots] = useState(createAlertSlots);
  const [connectivity, setConnectivity] = useState(CONNECTED);

  return (
    <AlertSlotsContext value={slots}>
      <ConnectionContext value={connectivity}>
        <AlertSources slots={slots} onConnectivity={setConnectivity} />
        {children}
        <AppAlertHost slots={slots} />
      </ConnectionContext>
    </AlertSlotsContext>
  );
}
