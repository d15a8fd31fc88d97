import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';

const STORAGE_KEY = 'currentRoute';

/** The page that was open last, to return to it. */
export const getCurrentRouteState = () => getStorage(STORAGE_KEY);

export async function saveCurrentRouteState(state: unknown): Promise<void> {
  if (state) await setStorage(STORAGE_KEY, state);
}

export const clearCurrentRouteState = () => removeStorage(STORAGE_KEY);
