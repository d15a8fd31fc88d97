/*
 * Keeps the passcode and the record of failed tries, and decides whether an entry is right. The
 * digits go to `secureStore`, while the flag, the counter and the end of a lock-out go to the
 * ordinary storage. Since the record is stored, a restart doesn't reset the counter. Reads go
 * through `getPasscodeState`, which also repairs an expired or implausible lock-out, and
 * `verifyPasscode` builds on it.
 */
import { getStorage, removeStorage, setStorage } from '@/core/storage/storage';
import { secureStore } from '@/device/secure-store';

const PASSCODE_STORAGE_KEY = 'auth.passcode.value';
export const PASSCODE_STATE_STORAGE_KEY = 'auth.passcode.state';
export const PASSCODE_LENGTH = 6;
/**
 * Repeats the number in `PASSCODE_LENGTH`, so both have to change together.
 */
const PASSCODE_PATTERN = /^[0-9]{6}$/;
const PASSCODE_MAX_ATTEMPTS = 5;
const PASSCODE_LOCKOUT_MS = 60_000;

export type PasscodeState = { enabled: boolean; failedAttempts: number; lockoutUntil: number | null };
type PasscodeVerification = { ok: boolean; state: PasscodeState; message?: string };

/**
 * The unlock screen recognises this message by its first words, "Too many attempts". Rounding up
 * keeps it from saying 0s while time is left: 200 ms gives 1s.
 */
const tooManyAttempts = (remainingMs: number) => `Too many attempts. Try again in ${Math.ceil(remainingMs / 1000)}s.`;

/**
 * Gives a usable state for any stored value: with nothing stored, the passcode is off, no try has
 * failed and there is no lock-out. A counter that isn't a number becomes 0.
 */
function normalizeState(stored: Partial<PasscodeState> | null): PasscodeState {
  return {
    enabled: Boolean(stored?.enabled),
    failedAttempts: Number(stored?.failedAttempts) || 0,
    lockoutUntil: typeof stored?.lockoutUntil === 'number' ? stored.lockoutUntil : null,
  };
}

async function saveState(state: PasscodeState): Promise<PasscodeState> {
  await setStorage(PASSCODE_STATE_STORAGE_KEY, state);
  return state;
}

/**
 * Reading can also write. An ended lock-out is stored as ended with the counter at 0, which gives
 * the user all five tries again.
 */
export async function getPasscodeState(): Promise<PasscodeState> {
  const state = normalizeState(await getStorage<PasscodeState>(PASSCODE_STATE_STORAGE_KEY));
  const now = Date.now();
  if (state.lockoutUntil === null) return state;
  if (state.lockoutUntil <= now) return saveState({ ...state, failedAttempts: 0, lockoutUntil: null });
  // The clock was set back since the lock-out began.
  const isClockMoved = state.lockoutUntil > now + PASSCODE_LOCKOUT_MS;
  // No lock-out can have more than its full length left. With the clock set back an hour and 50 s
  // to go, the end would be 3,650 s away, so it is moved to 60 s from now.
  return isClockMoved ? saveState({ ...state, lockoutUntil: now + PASSCODE_LOCKOUT_MS }) : state;
}

export function getPasscodeLockRemainingMs(state: PasscodeState): number {
  return state.lockoutUntil ? Math.max(0, state.lockoutUntil - Date.now()) : 0;
}

export async function hasPasscode(): Promise<boolean> {
  return PASSCODE_PATTERN.test((await secureStore.get(PASSCODE_STORAGE_KEY)) ?? '');
}

/**
 * The digits are written before the state. If that write fails, the state isn't switched to
 * enabled.
 */
export async function setPasscode(passcode: string): Promise<void> {
  if (!PASSCODE_PATTERN.test(passcode)) throw new Error(`Passcode must be ${PASSCODE_LENGTH} digits.`);
  await secureStore.set(PASSCODE_STORAGE_KEY, passcode);
  await saveState({ enabled: true, failedAttempts: 0, lockoutUntil: null });
}

export async function clearPasscode(): Promise<void> {
  await secureStore.remove(PASSCODE_STORAGE_KEY);
  await removeStorage(PASSCODE_STATE_STORAGE_KEY);
}

/**
 * The lock-out is checked before the passcode is read, so even the right digits are refused while
 * it lasts, and such a try isn't counted.
 */
export async function verifyPasscode(entered: string): Promise<PasscodeVerification> {
  const state = await getPasscodeState();
  const remainingMs = getPasscodeLockRemainingMs(state);
  if (remainingMs > 0) return { ok: false, state, message: tooManyAttempts(remainingMs) };

  const passcode = await secureStore.get(PASSCODE_STORAGE_KEY);
  if (!passcode) {
    const unset = await saveState({ ...state, enabled: false, failedAttempts: 0 });
    return { ok: false, state: unset, message: 'Passcode is not configured.' };
  }
  if (entered === passcode) {
    return { ok: true, state: await saveState({ enabled: true, failedAttempts: 0, lockoutUntil: null }) };
  }

  const failedAttempts = state.failedAttempts + 1;
  // The fifth failure in a row starts the lock-out. With 3 failures stored, the next one makes 4
  // and leaves 1 attempt; the one after that makes 5 and sets the end to 60 s from now.
  const isLockedOut = failedAttempts >= PASSCODE_MAX_ATTEMPTS;
  const lockoutUntil = isLockedOut ? Date.now() + PASSCODE_LOCKOUT_MS : null;
  return {
    ok: false,
    state: await saveState({ enabled: true, failedAttempts, lockoutUntil }),
    message: isLockedOut
      ? tooManyAttempts(PASSCODE_LOCKOUT_MS)
      : `Incorrect passcode. ${PASSCODE_MAX_ATTEMPTS - failedAttempts} attempts left.`,
  };
}
