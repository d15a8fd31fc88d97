import { useLayoutEffect, useSyncExternalStore } from 'react';
import { createListeners } from '@/core/listeners';

/** Whether the app is locked, for what is drawn above the session: what there is to say waits for its owner. */
let isLocked = false;
const { subscribe, tell } = createListeners();

function set(next: boolean) {
  if (next === isLocked) return;
  isLocked = next;
  tell();
}

export const isAppLocked = (): boolean => isLocked;
export const useIsAppLocked = (): boolean => useSyncExternalStore(subscribe, isAppLocked, isAppLocked);

/** For the session, which knows. */
export function useTellLocked(locked: boolean) {
  useLayoutEffect(() => {
    set(locked);
    return () => set(false);
  }, [locked]);
}
