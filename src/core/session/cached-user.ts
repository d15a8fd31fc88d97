import { START_KEYS } from '@/core/storage/start-keys';
import { AUTH_USER_STORAGE_KEY, getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import type { ServiceUser } from '@/device/sign-in-calls';
import type { AuthUser } from '@/records/user';

/** The user's account at the sign-in service. */
type KnownAs = Pick<ServiceUser, 'id'>;

/**
 * The last user record, kept on the device so that the app can start without a connection. The user's id at the sign-in
 * service is kept with it, since the two may have different addresses for a user.
 */
export async function saveCachedUser(user: AuthUser, knownAs?: KnownAs | null): Promise<void> {
  const { clerk: _service, ...record } = user;
  await Promise.all([
    setStorage(AUTH_USER_STORAGE_KEY, record),
    knownAs && setStorage(START_KEYS.serviceUser, { id: knownAs.id }),
  ]);
}

export const getCachedUser = () => getStorage<AuthUser>(AUTH_USER_STORAGE_KEY);
export const getCachedUserId = async () => (await getCachedUser())?.id;

export const getKnownAs = () => getStorage<KnownAs>(START_KEYS.serviceUser);

export const clearCachedUser = async () => {
  await Promise.all([AUTH_USER_STORAGE_KEY, START_KEYS.serviceUser].map(removeStorage));
};
