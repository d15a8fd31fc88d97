/*
 * Runs the real `useAppLock` hook in a tiny component and plays a user who types, leaves, returns,
 * restarts and signs out. Time is faked, so minutes and hours pass at once and limits can be
 * tested to the millisecond. Changes between foreground and background are sent by hand to the
 * listeners that the app registered with `AppState`. Each test starts with an empty
 * `AsyncStorage`, and a restart within a test is an unmount followed by a new `start`, with the
 * storage kept.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, render, renderHook } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';
import { AppState, type AppStateStatus, Share } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { setStorage } from '@/core/storage/storage';
import { shareSheet } from '@/device/share-sheet';
import type { DeviceSteering } from '@/device/steering.dev';
import { type BiometricTimeout, setBiometricPreferences } from './biometric-preferences';
import { getPasscodeLockRemainingMs, getPasscodeState, PASSCODE_STATE_STORAGE_KEY } from './passcode-store';
import { useAppLock } from './use-app-lock';
import { useCountdown } from './use-countdown';

const PASSCODE = '246810';
const { device } = globalThis as unknown as { device: DeviceSteering };

/**
 * Taken from the hook's own parameter, so the tests follow its type.
 */
type Session = Parameters<typeof useAppLock>[0];
const SIGNED_IN: Session = { isLoaded: true, isSignedIn: true, userId: 7 };

/**
 * Holds what the hook returned at the latest render. Read it anew after each `act`, since a copy
 * taken earlier keeps old values and functions.
 */
let lock: ReturnType<typeof useAppLock>;
const listeners = new Set<(state: AppStateStatus) => void>();
/**
 * The current state is set first, so a listener that looks at `AppState` sees the new value. The
 * loop runs over a copy because a listener may be removed meanwhile.
 */
function changeActivity(state: AppStateStatus) {
  AppState.currentState = state;
  for (const listener of [...listeners]) listener(state);
}

function App(session: Session) {
  const value = useAppLock(session);
  useLayoutEffect(() => {
    lock = value;
  });
  return null;
}

/**
 * Runs the timers that fall due and lets promises settle in between. `pass(0)` therefore moves no
 * time but lets pending storage reads finish.
 */
const pass = (ms: number) => act(async () => jest.advanceTimersByTimeAsync(ms));
const start = async (session = SIGNED_IN) => {
  const app = await render(<App {...session} />);
  await pass(0);
  return app;
};
/**
 * Returns the error that is shown after the try, or null once the app is unlocked.
 */
const enter = async (digits: string) => {
  await act(async () => lock.unlockWithPasscode(digits));
  return lock.lockState.errorMessage;
};
/**
 * `ms` is the time in the background. The last `pass(0)` lets the hook finish its reads and decide
 * on the lock.
 */
const goAway = async (ms: number) => {
  await act(async () => changeActivity('background'));
  await pass(ms);
  await act(async () => changeActivity('active'));
  await pass(0);
};

beforeEach(async () => {
  jest.useFakeTimers();
  listeners.clear();
  // Catches the listeners whatever event they are registered for, and `remove` takes them out
  // again, as an unmount needs.
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    const known = listener as typeof changeActivity;
    listeners.add(known);
    return { remove: () => listeners.delete(known) };
  });
  await AsyncStorage.clear();
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test('five wrong passcodes lock the entry for a minute, even after a restart', async () => {
  const said = (['log', 'info', 'warn', 'error'] as const).map((level) => jest.spyOn(console, level));
  const firstRun = await start();
  await act(async () => lock.setAppPasscode(PASSCODE));
  await act(async () => lock.lockDevice());
  for (const left of [4, 3, 2, 1]) expect(await enter('111111')).toBe(`Incorrect passcode. ${left} attempts left.`);
  expect(await enter('111111')).toBe('Too many attempts. Try again in 60s.');
  // The right passcode is refused as well while the lock-out runs.
  expect(await enter(PASSCODE)).toBe('Too many attempts. Try again in 60s.');

  await firstRun.unmount();
  // 20 of the 60 seconds pass while no app is mounted, so 40 must be left after the restart.
  await pass(20_000);
  await start();
  expect(lock).toMatchObject({
    initialLockResolved: true,
    lockState: { locked: true },
    passcodeLockRemainingMs: 40_000,
  });
  expect(await enter(PASSCODE)).toBe('Too many attempts. Try again in 40s.');

  // The lock-out ends exactly here and the counter starts again at 0, so one wrong try leaves 4
  // attempts.
  await pass(40_000);
  expect(await enter('111111')).toBe('Incorrect passcode. 4 attempts left.');
  expect(await enter(PASSCODE)).toBeNull();
  expect(lock.lockState.locked).toBe(false);

  // The passcode must appear neither in `AsyncStorage` nor in anything written to the console.
  const stored = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
  expect(JSON.stringify([stored, said.map((spy) => spy.mock.calls)])).not.toContain(PASSCODE);
});

test('setting the clock back does not prolong a lock-out', async () => {
  const start = Date.now();
  // 50 s is less than a full lock-out, so the first read must leave the end as it is.
  await setStorage(PASSCODE_STATE_STORAGE_KEY, { enabled: true, failedAttempts: 5, lockoutUntil: start + 50_000 });
  expect((await getPasscodeState()).lockoutUntil).toBe(start + 50_000);
  // An hour back puts the stored end 3,650 s ahead. The read cuts that down to 60 s.
  jest.setSystemTime(start - 3_600_000);
  expect(getPasscodeLockRemainingMs(await getPasscodeState())).toBe(60_000);
  await pass(60_000);
  expect(await getPasscodeState()).toMatchObject({ failedAttempts: 0, lockoutUntil: null });
});

test('a lock-out goes on while the phone sleeps', async () => {
  const { result } = await renderHook(() => useCountdown(60_000));
  await pass(5000);
  expect(result.current.seconds).toBe(55);
  // Moves the clock without running timers, as in a sleeping phone. After 5 s, 50 s and one more
  // tick of 1 s, 4 of the 60 seconds are left.
  jest.setSystemTime(Date.now() + 50_000);
  await pass(1000);
  expect(result.current).toMatchObject({ seconds: 4, hasEnded: false });
  await pass(4000);
  expect(result.current).toMatchObject({ seconds: 0, hasEnded: true });
});

// Each row gives the time-out, the time away and whether the app must be locked. The pairs lie on
// both sides of a limit: 59,999 ms is still free, 60,000 ms locks.
test.each<[BiometricTimeout, number, boolean]>([
  ['immediate', 0, true],
  ['60s', 59_999, false],
  ['60s', 60_000, true],
  ['1h', 3_599_999, false],
  ['1h', 3_600_000, true],
  ['off', 9_999_999, false],
])('with the time-out %s, returning after %i ms locks the app: %p', async (timeout, awayMs, isLocked) => {
  // The prompt ends as cancelled, so a lock that was set stays visible to the check below.
  device.biometrics('cancel');
  await setBiometricPreferences({ enabled: true, timeout, allowDeviceFallback: true });
  await start();
  expect(lock.lockState.locked).toBe(false);
  await goAway(awayMs);
  await pass(2000);
  expect(lock.lockState.locked).toBe(isLocked);
});

// One call of `withSystemPrompt` has to cover several trips to the background, not just the first.
// A second after it ends, a return counts as an ordinary one again.
test('returning from a system screen that the app opened does not lock it, the next return does', async () => {
  device.biometrics('cancel');
  await setBiometricPreferences({ enabled: true, timeout: 'immediate', allowDeviceFallback: true });
  await start();
  await withSystemPrompt(async () => {
    // The first photo: a permission, the camera, the cropping.
    for (let way = 0; way < 3; way++) await goAway(5000);
  });
  expect(lock.lockState.locked).toBe(false);
  await pass(1000);
  await goAway(5000);
  expect(lock.lockState.locked).toBe(true);
});

const HOUR_MS = 3_600_000;
const share = () => shareSheet.open('A link');

test.each<[string, () => Promise<unknown>, number, boolean]>([
  ['an hour after a fingerprint locks the phone', async () => undefined, HOUR_MS, true],
  // The share sheet answers before it opens.
  ['a minute after sharing a link does not', share, 60_000, false],
  ['an hour after sharing a link does', share, HOUR_MS, true],
])('coming back %s', async (_, prompt, awayMs, isLocked) => {
  device.biometrics('cancel');
  jest.spyOn(Share, 'share').mockResolvedValue({ action: 'sharedAction' });
  await setBiometricPreferences({ enabled: true, timeout: 'immediate', allowDeviceFallback: true });
  await start();
  // Not awaited here, because the prompt should still be in progress when the app goes to the
  // background.
  const prompted = withSystemPrompt(prompt);
  await pass(0);
  await act(async () => changeActivity('background'));
  // A sleeping phone runs no timers.
  jest.setSystemTime(Date.now() + awayMs);
  await act(async () => changeActivity('active'));
  await prompted;
  await pass(0);
  expect(lock.lockState.locked).toBe(isLocked);
});

test('only a sign-out removes the lock without a passcode', async () => {
  const firstRun = await start();
  await act(async () => lock.setAppPasscode(PASSCODE));
  await act(async () => lock.lockDevice());
  await firstRun.unmount();

  // After a restart the sign-in is at first unknown. `isSignedIn` is false then as well, but the
  // stored lock must survive it.
  const app = await start({ isLoaded: false, isSignedIn: false, userId: undefined });
  await app.rerender(<App {...SIGNED_IN} />);
  await pass(0);
  expect(lock.lockState.locked).toBe(true);

  // Now `isLoaded` is true, so this is a real sign-out, and signing in again finds no lock.
  await app.rerender(<App {...SIGNED_IN} isSignedIn={false} />);
  await app.rerender(<App {...SIGNED_IN} />);
  await pass(0);
  expect(lock.lockState.locked).toBe(false);
});
