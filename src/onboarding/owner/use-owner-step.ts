import { type Href, useRouter } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { onboardingRoutes } from '@/core/routes/workspace-routes';
import { useSaveForm } from '@/pages/use-save-form';
import { OWNER_STEPS, type OwnerOnboardingDraft, type OwnerStep } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';

export const ownerStepHref = (step: OwnerStep) =>
  (step === 'owner' ? APP_ROUTES.ownerOnboarding : onboardingRoutes.ownerStep(step)) as Href;

/** What a step of the owner's set-up needs: the answers so far, and the way to the next step. */
export function useOwnerStep(step: OwnerStep) {
  const router = useRouter();
  const { state, updateOwner, setStep } = useOnboardingStore();
  const { organization = {}, profile = {}, store = {}, refusedHandle } = state.owner ?? {};

  /** Keeps the answers and opens the next step. */
  const goOn = (answers?: OwnerOnboardingDraft, { leavesNoTrace = false } = {}) => {
    const next = OWNER_STEPS[OWNER_STEPS.indexOf(step) + 1] ?? step;
    if (answers) updateOwner(answers);
    setStep(next);
    if (leavesNoTrace) router.replace(ownerStepHref(next));
    else router.navigate(ownerStepHref(next));
  };

  return { organization, profile, store, refusedHandle, goOn };
}

/** The form of a step: it begins with the answers so far, and takes the new ones to the next step. */
export function useStepForm<Values extends object>(start: Values, goOn: (values: Values) => void) {
  return useSaveForm({
    start,
    save: async (values) => goOn(values),
    failed: { message: 'Please try again.' },
  });
}
