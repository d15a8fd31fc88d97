import { use } from 'react';
import { useConnection } from '@/core/alerts/alert-context';
import { currentAlert, isShowing } from '@/core/alerts/alert-slots';
import { AlertSlotsContext, useAlertSlots } from '@/core/alerts/use-alert-slots';

/** Shows alerts, and returns the visible one. The component renders again for each message. */
export function useAlert() {
  const slots = use(AlertSlotsContext);
  if (!slots) throw new Error('useAlert must be used within AlertProvider');
  const connectivity = useConnection();
  const alert = currentAlert(useAlertSlots(slots));
  return {
    ...slots.operations,
    ...connectivity,
    alert,
    isAlertShowing: isShowing(alert),
    isPromptShowing: alert.visible && alert.mode === 'prompt',
    isSnackbarShowing: alert.visible && alert.mode === 'default' && alert.kind !== 'banner',
  };
}

export type AlertContextValue = ReturnType<typeof useAlert>;
