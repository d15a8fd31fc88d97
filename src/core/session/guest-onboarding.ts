import { useEffect, useState } from 'react';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, peekStorage, setStorage } from '@/core/storage/storage';
import type { AuthUser, SignupIntent } from '@/records/user';

const STORAGE_KEY = START_KEYS.guest;

export type GuestOnboardingRecord = { completed: boolean; intent: SignupIntent | null };

export const persistGuestOnboarding = (record: GuestOnboardingRecord) => setStorage(STORAGE_KEY, record);

/** The path in the user record, else the one chosen on this device. */
export function effectiveSignupIntent(
  user: AuthUser | null | undefined,
  storedIntent: SignupIntent | null,
): SignupIntent | null {
  return user?.onboarding_intent ?? storedIntent ?? null;
}

/** Stored on the device before the first sign-in: whether the user saw the welcome slides, and the path they chose. */
export function useGuestOnboardingState() {
  const [known] = useState(() => peekStorage<Partial<GuestOnboardingRecord>>(STORAGE_KEY));
  const [guestOnboardingHydrated, setHydrated] = useState(known !== undefined);
  const [guestOnboardingCompleted, setCompleted] = useState(Boolean(known?.completed));
  const [signupIntent, setSignupIntentState] = useState<SignupIntent | null>(known?.intent ?? null);

  useEffect(() => {
    if (known !== undefined) return;
    let mounted = true;
    getStorage<Partial<GuestOnboardingRecord>>(STORAGE_KEY).then((record) => {
      if (!mounted) return;
      if (record) {
        setCompleted(Boolean(record.completed));
        setSignupIntentState(record.intent ?? null);
      }
      setHydrated(true);
    });
    return () => {
      mounted = false;
    };
  }, [known]);

  const setGuestOnboardingCompleted = (completed: boolean) => {
    setCompleted(completed);
    void persistGuestOnboarding({ completed, intent: signupIntent });
  };
  const setSignupIntent = (intent: SignupIntent | null) => {
    setSignupIntentState(intent);
    void persistGuestOnboarding({ completed: guestOnboardingCompleted, intent });
  };

  return {
    guestOnboardingHydrated,
    guestOnboardingCompleted,
    signupIntent,
    setGuestOnboardingCompleted,
    setSignupIntent,
    clearSignupIntent: () => setSignupIntent(null),
    persistGuestOnboarding,
    setSignupIntentState,
  };
}
