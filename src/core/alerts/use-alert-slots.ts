import { createContext, useSyncExternalStore } from 'react';
import type { AlertSlots } from './alert-slots';

export const AlertSlotsContext = createContext<AlertSlots | null>(null);

export function useAlertSlots(slots: AlertSlots) {
  return useSyncExternalStore(slots.subscribe, slots.getState, slots.getState);
}
