/*
 * Decides when the app is locked and what lifts the lock. `requestUnlock` locks first and then
 * asks for biometrics, `lockDevice` only locks, and `unlockWithPasscode` checks digits; successful
 * tries end in `unlock`. The lock is held in the state for the screens and on the device for the
 * next start. Stored settings are read at mount, and a stored lock is taken up once the user is
 * known. Moves to the background are stamped with the time, and a return compares that stamp with
 * the chosen time-out.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Alert } from 'react-native';
import { isDeepEqual } from '@/core/formats/lists';
import { shouldSuppressNextForegroundLock, suppressNextForegroundLock } from '@/core/lock/foreground-lock';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, peekStorage, removeStorage, setStorage } from '@/core/storage/storage';
import { type AppActivity, currentActivity, onActivityChange } from '@/device/app-activity';
import {
  authenticateWithBiometric,
  DEFAULT_BIOMETRIC_PREFERENCES,
  getBiometricPreferences,
  getLastBiometricAuthAt,
  isBiometricAvailable,
  setBiometricPreferences,
  setLastBiometricAuthAt,
  shouldRequireBiometric,
} from './biometric-preferences';
import {
  clearPasscode,
  getPasscodeLockRemainingMs,
  getPasscodeState,
  hasPasscode,
  type PasscodeState,
  setPasscode,
  verifyPasscode,
} from './passcode-store';

/**
 * `challenging` is true while a biometric prompt is being prepared or shown. `errorMessage` also
 * carries plain hints such as "Enter your passcode to unlock."
 */
type AppLockState = { locked: boolean; challenging: boolean; reason: string; errorMessage: string | null };

/** Whether the device has stored no lock. Then the screens can open before the settings are read. */
const hasNoStoredLock = () => peekStorage(START_KEYS.lock) === null;

const UNLOCKED: AppLockState = { locked: false, challenging: false, reason: 'unknown', errorMessage: null };

type Session = { isLoaded: boolean; isSignedIn: boolean; userId: number | undefined };

/** Locks the app of a signed-in user, who unlocks it by fingerprint, face or passcode. The backend takes no part. */
export function useAppLock({ isLoaded, isSignedIn, userId }: Session) {
  const [lockState, setLockState] = useState(UNLOCKED);
  const [preferences, setPreferences] = useState(DEFAULT_BIOMETRIC_PREFERENCES);
  const [passcode, setPasscodeFlags] = useState({ enabled: false, remainingMs: 0 });
  // False means that a stored lock may still have to be applied. With no lock on the device there
  // is nothing to wait for, so it starts as true.
  const [initialLockResolved, setInitialLockResolved] = useState(hasNoStoredLock);
  // A ref, since `onReturn` has to see the value at once, without waiting for a render.
  const isChallenging = useRef(false);

  const isReady = isLoaded && isSignedIn && Boolean(userId);

  // State and device change together. A lock left on the device would close the app again at the
  // next start.
  const unlock = () => {
    setLockState(UNLOCKED);
    void removeStorage(START_KEYS.lock);
  };
  // A locked app is still locked after a restart, so the lock goes to the device as well.
  const lock = (state: Omit<AppLockState, 'locked'>) => {
    setLockState({ ...state, locked: true });
    void setStorage(START_KEYS.lock, true);
  };
  // Keeps `reason` and writes nothing to the device: it is for an app that is locked already and
  // whose try has failed.
  const stayLocked = (errorMessage: string) =>
    setLockState((state) => ({ ...state, locked: true, challenging: false, errorMessage }));

  // A passcode counts as enabled only if both the digits and the flag in the state are there.
  const showPasscodeState = (isStored: boolean, state: PasscodeState) =>
    setPasscodeFlags({ enabled: isStored && state.enabled, remainingMs: getPasscodeLockRemainingMs(state) });
  // Returns only whether digits are stored, which the callers need to choose a message that fits.
  const refreshPasscode = async () => {
    const [isStored, state] = await Promise.all([hasPasscode(), getPasscodeState()]);
    showPasscodeState(isStored, state);
    return isStored;
  };
  const refreshBiometricPreferences = async () => {
    const stored = await getBiometricPreferences();
    // Keeps the held object when nothing has changed, so React has no new state to render.
    setPreferences((held) => (isDeepEqual(held, stored) ? held : stored));
  };

  const readDevice = useEffectEvent(async () => {
    await refreshBiometricPreferences();
    await refreshPasscode();
  });
  useEffect(() => {
    readDevice().catch((error) => console.error('[auth] Could not read the lock settings', error));
  }, []);

  // If the passcode can't be read, the app is still locked, only with the general message. The
  // state is set directly because the device already holds the lock.
  const resolveInitialLock = useEffectEvent(async () => {
    const [isStored, wasLocked] = await Promise.all([
      refreshPasscode().catch(() => false),
      getStorage<boolean>(START_KEYS.lock),
    ]);
    if (!wasLocked) return;
    const errorMessage = isStored ? 'Enter your passcode to unlock.' : 'Unlock is required.';
    setLockState({ locked: true, challenging: false, reason: 'unknown', errorMessage });
  });
  useEffect(() => {
    if (!isReady) return;
    // After a sign-out during the read, the old run must not report the lock of the next session
    // as resolved.
    let isCurrent = true;
    resolveInitialLock().finally(() => {
      if (isCurrent) setInitialLockResolved(true);
    });
    return () => {
      isCurrent = false;
    };
  }, [isReady]);

  // The device is asked before `unlock` removes the entry. If a lock was stored, the flag becomes
  // false, and the next sign-in sets it again after its own read.
  const reset = useEffectEvent(() => {
    setInitialLockResolved(hasNoStoredLock());
    // Before the sign-in service has loaded, `isSignedIn` is false for everybody: the stored lock stays.
    if (isLoaded) unlock();
    else setLockState(UNLOCKED);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: `reset` depends on `isLoaded`
  useEffect(() => {
    if (!isSignedIn) reset();
  }, [isSignedIn, isLoaded]);

  // Expects the app to be locked already, and returns true only after a successful prompt. Every
  // other way out leaves it locked with a message that mentions the passcode only if one is
  // stored.
  const challenge = async (): Promise<boolean> => {
    const isStored = await refreshPasscode();
    if (!preferences.enabled) {
      stayLocked(isStored ? 'Enter your passcode to unlock.' : 'Unlock is required.');
      return false;
    }
    if (!(await isBiometricAvailable())) {
      // Biometrics that the device no longer offers are switched off in the stored settings too,
      // so the next try goes straight to the passcode.
      const off = { ...preferences, enabled: false };
      setPreferences(off);
      await setBiometricPreferences(off);
      stayLocked(
        isStored ? 'Biometric unavailable. Enter passcode to unlock.' : 'Biometric unavailable on this device.',
      );
      return false;
    }
    if (await authenticateWithBiometric('Unlock Kelvaro', preferences.allowDeviceFallback)) {
      unlock();
      return true;
    }
    stayLocked(
      isStored ? 'Biometric cancelled. Use passcode or try again.' : 'Biometric cancelled. Try again to unlock.',
    );
    return false;
  };

  const requestUnlock = async (reason = 'unknown'): Promise<boolean> => {
    // Without a signed-in user there is nothing to protect, so the request counts as granted.
    if (!isReady) {
      setLockState(UNLOCKED);
      return true;
    }
    // Set before the prompt can open, since the prompt itself may send the app to the background
    // and back.
    isChallenging.current = true;
    lock({ challenging: true, reason, errorMessage: null });
    // An exception counts as a failed try: the app stays locked and `challenging` ends.
    const isUnlocked = await challenge().catch(() => {
      stayLocked(passcode.enabled ? 'Enter your passcode to unlock.' : 'Unlock is required.');
      return false;
    });
    isChallenging.current = false;
    return isUnlocked;
  };

  const lockDevice = async (): Promise<void> => {
    if (!isReady) return;
    const [isStored, isAvailable] = await Promise.all([refreshPasscode(), isBiometricAvailable()]);
    // Locking needs a way back in, either a stored passcode or biometrics that are both switched
    // on and available. Otherwise the user could only sign out.
    if (!isStored && !(preferences.enabled && isAvailable)) {
      Alert.alert(
        'Cannot Lock Device',
        'You must have either a passcode or biometric authentication enabled to lock the device.',
      );
      return;
    }
    const way = isStored ? 'Enter passcode or retry biometric.' : 'Retry biometric to unlock.';
    lock({ challenging: false, reason: 'manual', errorMessage: `Device locked manually. ${way}` });
  };

  const unlockWithPasscode = async (entered: string): Promise<boolean> => {
    const { ok, state, message } = await verifyPasscode(entered);
    // `true` is enough here: if no digits are stored, `verifyPasscode` returns a state with
    // `enabled` false. After the fifth wrong try this passes on the 60,000 ms that start the
    // countdown.
    showPasscodeState(true, state);
    if (ok) unlock();
    else stayLocked(message ?? 'Passcode verification failed.');
    return ok;
  };

  const onReturn = useEffectEvent(async () => {
    // The system's prompt moves the app to the background too. Returning from it must not lock again.
    if (shouldSuppressNextForegroundLock() || isChallenging.current) return;
    if (!preferences.enabled || !isSignedIn) return;
    // `getLastBiometricAuthAt` gives the time at which the app was left, as written by the
    // listener below. With a time-out of `60s`, 59,999 ms away changes nothing and 60,000 ms
    // locks.
    const [stored, leftAt] = await Promise.all([getBiometricPreferences(), getLastBiometricAuthAt()]);
    if (shouldRequireBiometric(stored, leftAt)) void requestUnlock('foreground');
    // The stamp is used up with this return. The next move to the background writes a new one.
    await setLastBiometricAuthAt(0);
  });
  useEffect(() => {
    let previous: AppActivity = currentActivity();
    return onActivityChange((next) => {
      // Only the step from another state to `active` is a return. Going through `inactive` to
      // `background` writes the stamp twice, and the later time counts.
      const isReturn = next === 'active' && previous !== 'active';
      previous = next;
      if (isReturn) void onReturn();
      else if (next !== 'active') void setLastBiometricAuthAt(Date.now());
    });
  }, []);

  return {
    lockState,
    passcodeEnabled: passcode.enabled,
    biometricEnabled: preferences.enabled,
    passcodeLockRemainingMs: passcode.remainingMs,
    initialLockResolved,
    requestUnlock,
    lockDevice,
    unlockWithPasscode,
    // Reads the passcode again after the write, so `passcodeEnabled` follows at once. A failed
    // write is passed on to the caller, and the flags stay as they were.
    setAppPasscode: async (next: string) => {
      await setPasscode(next);
      await refreshPasscode();
    },
    clearAppPasscode: async () => {
      await clearPasscode();
      await refreshPasscode();
    },
    refreshBiometricPreferences,
    suppressNextForegroundLock,
  };
}
