import { AUTH_USER_STORAGE_KEY, getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import type { AuthUser } from '@/records/user';

/** The last backend user record, kept on the device so that a start without a connection still knows who is here. */
export async function saveCachedUser(user: AuthUser): Promise<void> {
  const { clerk: _service, ...record } = user;
  await setStorage(AUTH_USER_STORAGE_KEY, record);
}

export const getCachedUser = () => getStorage<AuthUser>(AUTH_USER_STORAGE_KEY);

export const clearCachedUser = () => removeStorage(AUTH_USER_STORAGE_KEY);
