import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';

const STORAGE_KEY = START_KEYS.owedSignOut;

/**
 * A sign-out that the sign-in service has not confirmed. Until it has, its session must not open the
 * account again, neither at the next start nor for the next person who signs in on this phone.
 */
export const isSignOutOwed = async () => (await getStorage<boolean>(STORAGE_KEY)) === true;

export const rememberOwedSignOut = () => setStorage(STORAGE_KEY, true);

/** Tells whether one was owed, after which nobody is signed in any more. */
export async function finishOwedSignOut(signOut: () => Promise<unknown>): Promise<boolean> {
  if (!(await isSignOutOwed())) return false;
  await signOut();
  await removeStorage(STORAGE_KEY);
  return true;
}
