/*
 * Keeps small pieces of app state in memory, outside React, so that plain functions can read and
 * change them. `createFlagStore` makes each store, and most stores have a `Util` or similar object
 * with named actions on it. A change replaces the value at once and tells the subscribers in a
 * microtask. Nothing is written to storage, so a restart brings back the initial values.
 */
import type { AlertVariant } from '@/core/alerts/alert-context';
import { createListeners } from '@/core/listeners';

type Update<State> = State | ((current: State) => State);

/** Holds a value until the app ends. Subscribers are called after the code that changes it has finished. */
function createFlagStore<State>(initial: State) {
  // Two changes in a row tell the subscribers twice, but both times `get` already returns the
  // second value.
  let current = initial;
  const { subscribe, tell } = createListeners();
  return {
    get: () => current,
    set(update: Update<State>) {
      // A function is called with the current value, so a state that is itself a function cannot
      // be stored directly.
      current = typeof update === 'function' ? (update as (current: State) => State)(current) : update;
      queueMicrotask(tell);
    },
    subscribe,
  };
}

/**
 * 24 × 60 × 60 × 1000 milliseconds.
 */
const DAY_MS = 86_400_000;

export const networkStore = createFlagStore({ isOnline: true, isConnecting: false, lastChecked: 0 });

export const networkUtil = {
  isOnline: () => networkStore.get().isOnline,
  isConnecting: () => networkStore.get().isConnecting,
  getState: () => networkStore.get(),
  setOnline: () => networkStore.set((state) => ({ ...state, isOnline: true, lastChecked: Date.now() })),
  setOffline: () => networkStore.set((state) => ({ ...state, isOnline: false, lastChecked: Date.now() })),
  setConnecting: () => networkStore.set((state) => ({ ...state, isConnecting: true })),
};

export const requestPayloadStore = createFlagStore<{ hasImage: boolean | null; state?: unknown }>({ hasImage: false });

export const requestPayloadUtil = {
  setHasImage: (hasImage: boolean) => requestPayloadStore.set((state) => ({ ...state, hasImage })),
  // Replaces the whole value, so the stored `state` is dropped too. With null, both `hasImage()`
  // and `hasNoImage()` return false.
  resetState: () => requestPayloadStore.set({ hasImage: null }),
  setState: (value: unknown) => requestPayloadStore.set((state) => ({ ...state, state: value })),
  getState: () => requestPayloadStore.get(),
  hasImage: () => requestPayloadStore.get().hasImage === true,
  hasNoImage: () => requestPayloadStore.get().hasImage === false,
};

export const foregroundLockStore = createFlagStore({ suppressNextLock: false });

/**
 * The flag stays set until `clear` is called; reading it does not reset it.
 */
export const foregroundLock = {
  suppressNext: () => foregroundLockStore.set({ suppressNextLock: true }),
  clear: () => foregroundLockStore.set({ suppressNextLock: false }),
  isSuppressed: () => foregroundLockStore.get().suppressNextLock,
};

interface FlagAlert {
  isVisible: boolean;
  title: string;
  message: string;
  variant: AlertVariant;
  action?: () => void;
}

const HIDDEN_ALERT: FlagAlert = { isVisible: false, title: '', message: '', variant: 'default' };

/**
 * One alert at a time: a new one replaces the one before it.
 */
export const alertStore = createFlagStore(HIDDEN_ALERT);

function showFlagAlert(title: string, message: string, variant: AlertVariant = 'default', action?: () => void) {
  // Writes every field, so the action of an earlier alert cannot stay behind.
  alertStore.set({ isVisible: true, title, message, variant, action });
}

export const alertUtil = {
  show: showFlagAlert,
  success: (title: string, message: string) => showFlagAlert(title, message, 'success'),
  error: (title: string, message: string) => showFlagAlert(title, message, 'error'),
  info: (title: string, message: string) => showFlagAlert(title, message, 'info'),
  hide: () => alertStore.set(HIDDEN_ALERT),
  getState: () => alertStore.get(),
};

type LifecycleState = 'active' | 'background' | 'inactive';

/**
 * `lastTransition` is 0 until the first `setState`.
 */
export const appLifecycleStore = createFlagStore<{ state: LifecycleState; lastTransition: number }>({
  state: 'active',
  lastTransition: 0,
});

export const appLifecycleUtil = {
  setState: (state: LifecycleState) => appLifecycleStore.set({ state, lastTransition: Date.now() }),
  getState: () => appLifecycleStore.get(),
  isActive: () => appLifecycleStore.get().state === 'active',
  isBackground: () => appLifecycleStore.get().state === 'background',
  isInactive: () => appLifecycleStore.get().state === 'inactive',
};

export const timerStore = createFlagStore({ elapse: DAY_MS, timeout: 0 });

/**
 * Only records numbers. `setTimeout` here starts no timer, and `isActive` just checks that the
 * recorded timeout is above zero.
 */
export const timerUtil = {
  setTimeout: (timeout = 60) => timerStore.set((state) => ({ ...state, timeout })),
  setElapse: (elapse: number) => timerStore.set((state) => ({ ...state, elapse })),
  resetTimeout: () => timerStore.set((state) => ({ ...state, timeout: 0 })),
  getState: () => timerStore.get(),
  isActive: () => timerStore.get().timeout > 0,
};

/**
 * The end time is worked out once, when the module loads: one day after that moment.
 */
export const inventoryAlertTempPauseStore = createFlagStore({ elapse: DAY_MS, timeout: Date.now() + DAY_MS });
