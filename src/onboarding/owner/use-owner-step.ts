import { type Href, useRouter } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { onboardingRoutes } from '@/core/routes/workspace-routes';
import { useSaveForm } from '@/pages/use-save-form';
import { OWNER_STEPS, type OwnerOnboardingDraft, type OwnerStep } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';

export const ownerStepHref = (step: OwnerStep) =>
  (step === 'owner' ? APP_ROUTES.ownerOnboarding : onboardingRoutes.ownerStep(step)) as Href;

/** The answers so far, and `goOn`, which saves the answers of this step and opens the next one. */
export function useOwnerStep(step: OwnerStep) {
  const router = useRouter();
  const { state, updateOwner, setStep } = useOnboardingStore();
  const { organization = {}, profile = {}, store = {}, refusedHandle } = state.owner ?? {};

  const goOn = (answers?: OwnerOnboardingDraft, { replace = false } = {}) => {
    const next = OWNER_STEPS[OWNER_STEPS.indexOf(step) + 1] ?? step;
    if (answers) updateOwner(answers);
    setStep(next);
    if (replace) router.replace(ownerStepHref(next));
    else goTo(ownerStepHref(next));
  };

  return { organization, profile, store, refusedHandle, goOn };
}

/** The form of a step. "Continue" checks the fields and calls `goOn`. */
export function useStepForm<Values extends object>(start: Values, goOn: (values: Values) => void) {
  return useSaveForm({
    start,
    save: async (values) => goOn(values),
    failed: { message: 'Please try again.' },
  });
}
