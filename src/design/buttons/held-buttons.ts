import { createContext, useLayoutEffect, useSyncExternalStore } from 'react';
import { createListeners } from '@/core/listeners';

const holders = new Set<object>();
const { subscribe, tell } = createListeners();

function hold() {
  const holder = {};
  holders.add(holder);
  tell();
  return () => {
    holders.delete(holder);
    tell();
  };
}

/** Holds the main buttons while the phone prepares a picture that they will send: they look busy and take no press. */
export const useHoldButtons = (isPreparing: boolean) =>
  useLayoutEffect(() => (isPreparing ? hold() : undefined), [isPreparing]);

export const useAreButtonsHeld = () => useSyncExternalStore(subscribe, () => holders.size > 0);

/** Whether the main buttons in this footer or dialog are held. Other buttons ignore it. */
export const AreButtonsHeld = createContext(false);
