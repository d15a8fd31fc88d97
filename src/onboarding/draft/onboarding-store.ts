import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { useLocalAuth } from '@/core/session/auth-context';
import type { SignupIntent } from '@/records/user';
import { clearDraft, getOnboardingStorageKey, loadDraft, saveDraft } from './draft-storage';
import {
  chooseDifferentSetupDraft,
  draftAtIntent,
  isStepValidForState,
  mergePatch,
  type OnboardingDraft,
  type OnboardingStep,
  type OwnerOnboardingDraft,
  startOverDraft,
} from './onboarding-draft';

type UserId = number | string | null | undefined;
type Change = (draft: OnboardingDraft) => OnboardingDraft;

interface Held {
  state: OnboardingDraft;
  /** False until the stored draft has been read; `state` is empty until then. */
  isReady: boolean;
}

/**
 * The draft of one user in memory. Each change is written to the device at once. One that comes before the stored
 * draft was read waits for it, so that it adds to the answers kept there and does not replace them.
 */
export function createOnboardingStore(userId?: UserId) {
  const key = getOnboardingStorageKey(userId);
  const store = createStore<Held>(() => ({ state: {}, isReady: false }));
  let revision = 0;
  let reading: Promise<void> | undefined;

  function hydrate(): Promise<void> {
    reading ??= loadDraft(key).then((stored) => store.setState({ state: stored ?? {}, isReady: true }));
    return reading;
  }

  function change(next: Change) {
    const { isReady, state } = store.getState();
    if (!isReady) {
      void hydrate().then(() => change(next));
      return;
    }
    const draft = next(state);
    if (draft === state) return;
    revision += 1;
    void (Object.keys(draft).length ? saveDraft(key, draft) : clearDraft(key));
    store.setState({ state: draft });
  }

  return {
    key,
    store,
    hydrate,
    /** Grows with every change that is written. */
    getRevision: () => revision,
    actions: {
      setIntent: (intent: SignupIntent) => change((draft) => draftAtIntent(draft, intent)),
      setStep: (requestedStep: OnboardingStep) =>
        change((draft) => {
          if (isStepValidForState(draft, requestedStep)) return { ...draft, currentStep: requestedStep };
          const { signupIntent: intent, currentStep } = draft;
          console.warn('[onboarding] Rejected invalid step transition', { intent, currentStep, requestedStep });
          return draft;
        }),
      updateOwner: (patch: OwnerOnboardingDraft) =>
        change((draft) => ({ ...draft, owner: mergePatch(draft.owner ?? { organization: {} }, patch) })),
      updateAffiliate: (patch: NonNullable<OnboardingDraft['affiliate']>) =>
        change((draft) => ({ ...draft, affiliate: mergePatch(draft.affiliate, patch) })),
      startOver: () => change(startOverDraft),
      chooseDifferentSetup: () => change(chooseDifferentSetupDraft),
      reset: () => change(() => ({})),
    },
  };
}

type OnboardingStore = ReturnType<typeof createOnboardingStore>;

const registry = new Map<string, OnboardingStore>();

export function getOnboardingStore(userId?: UserId): OnboardingStore {
  const key = getOnboardingStorageKey(userId);
  const known = registry.get(key);
  if (known) return known;
  const made = createOnboardingStore(userId);
  registry.set(key, made);
  return made;
}

/** Forgets the drafts of everybody else. They are still on the device. */
export function clearOnboardingStoreRegistry(currentKey: string) {
  for (const key of registry.keys()) if (key !== currentKey) registry.delete(key);
}

/** The draft of the signed-in user, with its actions. */
export function useOnboardingStore() {
  const { user } = useLocalAuth();
  const onboarding = getOnboardingStore(user?.id);
  const held = useStore(onboarding.store);
  useEffect(() => {
    clearOnboardingStoreRegistry(onboarding.key);
    void onboarding.hydrate();
  }, [onboarding]);
  return { ...held, ...onboarding.actions };
}
