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

/** The next user can type while this runs, but signs in after it: it would end their session too. */
export function holdSignIns<Result>(signOut: Promise<Result>): Promise<Result> {
  const end = () => {
    leaving = null;
    return true;
  };
  leaving = signOut.then(end, end);
  return signOut;
}

/** Waits for the last user's sign-out. Says whether there was one, after which nobody is signed in. */
export async function finishLastSignOut(signOut: () => Promise<unknown>): Promise<boolean> {
  const hasLeft = await leaving;
  return (await finishOwedSignOut(signOut)) || hasLeft === true;
}

/**
 * Says whether a sign-out was owed, after which nobody is signed in. Callers share a running one: a second sign-out could end the
 * session of the next user.
 */
export const finishOwedSignOut = (signOut: () => Promise<unknown>): Promise<boolean> =>
  runSingleFlight('owed sign-out', async () => {
    if (!(await isSignOutOwed())) return false;
    await withTimeLimit(signOut(), SIGN_OUT_LIMIT_MS);
    await removeStorage(STORAGE_KEY);
    return true;
  });
