import { useLayoutEffect, useSyncExternalStore } from 'react';
import { createListeners } from '@/core/listeners';

/**
 * Whether the app is locked, for components above the session's provider: messages wait until the owner has unlocked
 * the app.
 */
let isLocked = false;
const { subscribe, tell } = createListeners();

function set(next: boolean) {
  if (next === isLocked) return;
  isLocked = next;
  tell();
}

export const isAppLocked = (): boolean => isLocked;
export const useIsAppLocked = (): boolean => useSyncExternalStore(subscribe, isAppLocked, isAppLocked);

/** Called by the session's provider. */
export function useTellLocked(locked: boolean) {
  useLayoutEffect(() => {
    set(locked);
    return () => set(false);
  }, [locked]);
}
