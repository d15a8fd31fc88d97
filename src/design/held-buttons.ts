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

/** While this is true, main buttons wait: what the phone still prepares belongs to what they send. */
export const useHoldButtons = (isPreparing: boolean) =>
  useLayoutEffect(() => (isPreparing ? hold() : undefined), [isPreparing]);

export const useAreButtonsHeld = () => useSyncExternalStore(subscribe, () => holders.size > 0);

/** Whether the main button around here waits. */
export const IsHeldForButtons = createContext(false);
