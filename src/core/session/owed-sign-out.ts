import { runSingleFlight } from '@/core/requests/single-flight';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import { withTimeLimit } from '@/core/with-time-limit';

const STORAGE_KEY = START_KEYS.owedSignOut;
const SIGN_OUT_LIMIT_MS = 10_000;

/**
 * Whether the sign-in service has yet to confirm the last sign-out. Until it does, its session must not open the
 * account again: not at the next start, and not when another person signs in on this phone.
 */
export const isSignOutOwed = async () => (await getStorage<boolean>(STORAGE_KEY)) === true;

export const rememberOwedSignOut = () => setStorage(STORAGE_KEY, true);

let leaving: Promise<boolean> | null = null;

/** Makes the next sign-in wait for this sign-out, which would end the new session, too. */
export function holdSignIns<Result>(signOut: Promise<Result>): Promise<Result> {
  const end = () => {
    leaving = null;
    return true;
  };
  leaving = signOut.then(end, end);
  return signOut;
}

/** Waits for the last user's sign-out. Returns whether there was one, so that nobody is signed in now. */
export async function finishLastSignOut(signOut: () => Promise<unknown>): Promise<boolean> {
  const hasLeft = await leaving;
  return (await finishOwedSignOut(signOut)) || hasLeft === true;
}

/**
 * Repeats an unconfirmed sign-out. Returns whether there was one. Callers share a running one, because a second one
 * could end the session of the next user.
 */
export const finishOwedSignOut = (signOut: () => Promise<unknown>): Promise<boolean> =>
  runSingleFlight('owed sign-out', async () => {
    if (!(await isSignOutOwed())) return false;
    await withTimeLimit(signOut(), SIGN_OUT_LIMIT_MS);
    await removeStorage(STORAGE_KEY);
    return true;
  });
