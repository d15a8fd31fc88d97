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

/**
 * While `isPreparing` is true, the main buttons of the page are busy: the phone is still preparing a picture that they will
 * send.
 */
export const useHoldButtons = (isPreparing: boolean) =>
  useLayoutEffect(() => (isPreparing ? hold() : undefined), [isPreparing]);

export const useAreButtonsHeld = () => useSyncExternalStore(subscribe, () => holders.size > 0);

/** Whether the main buttons of this page are busy. */
export const IsHeldForButtons = createContext(false);
