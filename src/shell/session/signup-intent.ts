import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import { worksInBusiness } from '@/core/routes/start-up-routing';
import { userApi } from '@/core/session/user-api';
import { START_KEYS } from '@/core/storage/start-keys';
import { getStorage, peekStorage, setStorage } from '@/core/storage/storage';
import type { AuthUser, SignupIntent } from '@/records/user';

type GuestOnboardingRecord = { completed: boolean; intent: SignupIntent | null };

const persistGuestOnboarding = (record: GuestOnboardingRecord) => setStorage(START_KEYS.guest, record);

/** Stored on the device before the first sign-in: whether the user saw the welcome slides, and the path they chose. */
export function useGuestOnboardingState() {
  const [known] = useState(() => peekStorage<Partial<GuestOnboardingRecord>>(START_KEYS.guest));
  const [guestOnboardingHydrated, setHydrated] = useState(known !== undefined);
  const [guestOnboardingCompleted, setCompleted] = useState(Boolean(known?.completed));
  const [signupIntent, setSignupIntentState] = useState<SignupIntent | null>(known?.intent ?? null);

  useEffect(() => {
    if (known !== undefined) return;
    let mounted = true;
    getStorage<Partial<GuestOnboardingRecord>>(START_KEYS.guest).then((record) => {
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
  };
}

/** The path in the user record, else the one chosen on this device. */
const effectiveSignupIntent = (user: AuthUser | null, storedIntent: SignupIntent | null): SignupIntent | null =>
  user?.onboarding_intent ?? storedIntent;

/**
 * The path that the user chose at sign-up: to create a business, to join one, or to refer others. It is stored on the
 * device and in the user record, and removed when its onboarding is finished.
 */
export function useSignupIntent(user: AuthUser | null, guest: ReturnType<typeof useGuestOnboardingState>) {
  const queryClient = useQueryClient();
  const intent = effectiveSignupIntent(user, guest.signupIntent);
  /** Counts the choices made since the start. A late reply must not replace a newer choice. */
  const choices = useRef(0);

  const patchUser = (onboarding_intent: SignupIntent | null) =>
    queryClient.setQueryData<AuthUser>(queryKeys.auth.index, (known) => known && { ...known, onboarding_intent });

  const adoptReply = (stored: SignupIntent | null) => {
    patchUser(stored);
    // A read that is still running may return the path from before.
    const record = { queryKey: queryKeys.auth.index, exact: true };
    if (queryClient.isFetching(record)) void queryClient.invalidateQueries(record);
  };

  const send = async (chosen: SignupIntent | null) => {
    if (!user?.id) return;
    const choice = choices.current;
    const isLatest = () => choice === choices.current;
    await userApi.setOnboardingIntent(chosen).then(
      ({ onboarding_intent }) => isLatest() && adoptReply(onboarding_intent ?? chosen),
      (error) => isLatest() && console.error('[auth] Could not persist onboarding intent', chosen, error),
    );
  };

  const setSignupIntent = (chosen: SignupIntent | null) => {
    choices.current += 1;
    guest.setSignupIntent(chosen);
    patchUser(chosen);
    void send(chosen);
  };

  const backendIntent = user?.onboarding_intent ?? null;
  const adopt = useEffectEvent((known: SignupIntent) => {
    if (choices.current === 0 && known !== guest.signupIntent) guest.setSignupIntent(known);
  });
  useEffect(() => {
    if (backendIntent && guest.guestOnboardingHydrated) adopt(backendIntent);
  }, [backendIntent, guest.guestOnboardingHydrated]);

  const isFinished = intent !== null && intent !== 'affiliate' && worksInBusiness(user);
  const forget = useEffectEvent(() => {
    choices.current += 1;
    guest.setSignupIntent(null);
    if (backendIntent) void send(null);
  });
  useEffect(() => {
    if (isFinished) forget();
  }, [isFinished]);

  return { intent, setSignupIntent, clearSignupIntent: () => setSignupIntent(null) };
}
