import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import type { AuthOnboardingRecord } from '@/core/routes/start-up-routing';
import { effectiveSignupIntent, type useGuestOnboardingState } from '@/core/session/guest-onboarding';
import { userApi } from '@/core/session/user-api';
import type { AuthUser, SignupIntent } from '@/records/user';

/** The path chosen at sign-up, stored on the device and at the backend. A late reply doesn't replace a newer choice. */
export function useSignupIntent(user: AuthUser | null, guest: ReturnType<typeof useGuestOnboardingState>) {
  const queryClient = useQueryClient();
  const generation = useRef(0);
  const intent = effectiveSignupIntent(user, guest.signupIntent);

  const patchUser = (onboarding_intent: SignupIntent | null) =>
    queryClient.setQueryData<AuthUser>(queryKeys.auth.index, (known) => known && { ...known, onboarding_intent });

  const hold = (stored: SignupIntent | null) => {
    patchUser(stored);
    // A read that is still running may return the path from before.
    const record = { queryKey: queryKeys.auth.index, exact: true };
    if (queryClient.isFetching(record)) void queryClient.invalidateQueries(record);
  };

  const send = async (chosen: SignupIntent | null, sentAs: number) => {
    if (!user?.id) return;
    const isLatest = () => sentAs === generation.current;
    await userApi.setOnboardingIntent(chosen).then(
      (reply) => isLatest() && hold(reply.onboarding_intent ?? chosen),
      (error) => isLatest() && console.error('[auth] Could not persist onboarding intent', chosen, error),
    );
  };

  const setSignupIntent = (chosen: SignupIntent | null) => {
    generation.current += 1;
    guest.setSignupIntent(chosen);
    patchUser(chosen);
    void send(chosen, generation.current);
  };

  const backendIntent = user?.onboarding_intent ?? null;
  const adopt = useEffectEvent((known: SignupIntent) => {
    if (generation.current > 0 || known === guest.signupIntent) return;
    guest.setSignupIntentState(known);
    void guest.persistGuestOnboarding({ completed: guest.guestOnboardingCompleted, intent: known });
  });
  useEffect(() => {
    if (backendIntent && guest.guestOnboardingHydrated) adopt(backendIntent);
  }, [backendIntent, guest.guestOnboardingHydrated]);

  /** The choice is removed when its onboarding is finished. */
  const clearWhenDone = (onboarding: AuthOnboardingRecord) => {
    const isOwner = onboarding.membershipRole === 'owner';
    const isDone = isOwner
      ? onboarding.hasOrganization && onboarding.hasStore
      : Boolean(onboarding.membershipRole) && onboarding.hasOrganization && !onboarding.joinerOnboardingRequired;
    if (!intent || intent === 'affiliate' || !isDone) return;
    generation.current += 1;
    guest.setSignupIntent(null);
    if (backendIntent) void send(null, generation.current);
  };

  return { intent, setSignupIntent, clearSignupIntent: () => setSignupIntent(null), clearWhenDone };
}
