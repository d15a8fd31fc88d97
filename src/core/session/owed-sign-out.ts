import { runSingleFlight } from '@/core/requests/single-flight';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import { withTimeLimit } from '@/core/with-time-limit';

const STORAGE_KEY = START_KEYS.owedSignOut;
const SIGN_OUT_LIMIT_MS = 10_000;

/**
 * A sign-out that the sign-in service has not confirmed. Until it has, its session must not open the
 * account again, neither at the next start nor for the next person who signs in on this phone.
 */
export const isSignOutOwed = async () => (await getStorage<boolean>(STORAGE_KEY)) === true;

export const rememberOwedSignOut = () => setStorage(STORAGE_KEY, true);

let leaving: Promise<boolean> | null = null;

/** Whoever comes next may type while the last user's sign-out runs, but signs in after it: it would end their session. */
export function holdSignIns<Result>(signOut: Promise<Result>): Promise<Result> {
  const end = () => {
    leaving = null;
    return true;
  };
  leaving = signOut.then(end, end);
  return signOut;
}

/** For the next user. Tells whether the last one has only left now, after which nobody is signed in any more. */
export async function finishLastSignOut(signOut: () => Promise<unknown>): Promise<boolean> {
  const hasLeft = await leaving;
  return (await finishOwedSignOut(signOut)) || hasLeft === true;
}

/**
 * Tells whether one was owed, after which nobody is signed in any more. Whoever asks while it runs shares it: a second
 * one could end later, and with it the session of the next user.
 */
export const finishOwedSignOut = (signOut: () => Promise<unknown>): Promise<boolean> =>
  runSingleFlight('owed sign-out', async () => {
    if (!(await isSignOutOwed())) return false;
    await withTimeLimit(signOut(), SIGN_OUT_LIMIT_MS);
    await removeStorage(STORAGE_KEY);
    return true;
  });
