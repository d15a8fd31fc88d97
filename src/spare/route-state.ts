import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';

const STORAGE_KEY = 'currentRoute';

/** Where the user was, so that a page can lead them back. */
export const getCurrentRouteState = () => getStorage(STORAGE_KEY);

export async function saveCurrentRouteState(state: unknown): Promise<void> {
  if (state) await setStorage(STORAGE_KEY, state);
}

export const clearCurrentRouteState = () => removeStorage(STORAGE_KEY);
