import { type ReactNode, useLayoutEffect, useState } from 'react';
import { isAppLocked } from '@/core/lock/app-locked';
import { endSingleFlights } from '@/core/requests/single-flight';
import { configureAlertBridge } from './alert-bridge';
import { ConnectionContext } from './alert-context';
import { AppAlertHost } from './alert-host';
import { type AlertSlots, createAlertSlots } from './alert-slots';
import { forgetOpenQuestions } from './confirm';
import { CONNECTED, type Connectivity, watchConnectivity } from './connectivity';
import { installNativeAlertOverride } from './native-alert';
import { AlertSlotsContext } from './use-alert-slots';

interface AlertSourcesProps {
  slots: AlertSlots;
  onConnectivity: (connectivity: Connectivity) => void;
}

/** Stands before the screens, so that its effects run first: an alert raised by a first screen is not lost. */
function AlertSources({ slots, onConnectivity }: AlertSourcesProps) {
  useLayoutEffect(() => {
    configureAlertBridge(slots.bridge, () => {
      const { message } = slots.getState();
      // Whether there is a line doesn't depend on what is pressed, and nobody has read yet what came to a locked app.
      if (message.visible && message.kind !== 'banner' && !isAppLocked()) slots.dismissMessage(message);
    });
    const restoreNativeAlert = installNativeAlertOverride(slots.operations.showAlert);
    return () => {
      restoreNativeAlert();
      configureAlertBridge();
      // What waits for an answer waits for ever, and must be in nobody's way.
      forgetOpenQuestions();
      endSingleFlights();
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
