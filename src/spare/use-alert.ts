import { use } from 'react';
import { AlertStoreContext, useConnection, useShownAlerts } from '@/core/alerts/alert-context';
import { createDefaultAlert } from '@/core/alerts/alert-store';

/** Shows alerts, and returns the visible one. The component renders again for each message. */
export function useAlert() {
  const store = use(AlertStoreContext);
  if (!store) throw new Error('useAlert must be used within AlertProvider');
  const connectivity = useConnection();
  const { question, message } = useShownAlerts(store);
  const alert = question ?? message ?? createDefaultAlert();
  return {
    ...store.operations,
    ...connectivity,
    alert,
    isAlertShowing: alert.visible,
    isPromptShowing: alert.visible && alert.mode === 'prompt',
    isSnackbarShowing: alert.visible && alert.mode === 'default' && alert.kind !== 'banner',
  };
}

export type AlertContextValue = ReturnType<typeof useAlert>;
