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

interface StoreState {
  state: OnboardingDraft;
  /** False until the stored draft is loaded. Until then `state` is empty. */
  isReady: boolean;
}

/**
 * Holds the draft of one user and stores each change on the device. Changes wait until the stored draft is loaded, so
 * that they add to its answers.
 */
export function createOnboardingStore(userId?: UserId) {
  const key = getOnboardingStorageKey(userId);
  const store = createStore<StoreState>(() => ({ state: {}, isReady: false }));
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
    /** The number of changes. */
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

/** Frees the drafts of other users. They stay on the device. */
function clearOnboardingStoreRegistry(currentKey: string) {
  for (const key of registry.keys()) if (key !== currentKey) registry.delete(key);
}

/** The draft of the signed-in user, with its actions. */
export function useOnboardingStore() {
  const { user } = useLocalAuth();
  const onboarding = getOnboardingStore(user?.id);
  const draft = useStore(onboarding.store);
  useEffect(() => {
    clearOnboardingStoreRegistry(onboarding.key);
    void onboarding.hydrate();
  }, [onboarding]);
  return { ...draft, ...onboarding.actions };
}
