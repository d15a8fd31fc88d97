import type { Href } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { resolvePostAuthHref, stageOf } from '@/core/routes/start-up-routing';
import type { AuthUser, SignupIntent } from '@/records/user';
import { type OnboardingDraft, OWNER_STEPS } from './draft/onboarding-draft';
import { ownerStepHref } from './owner/use-owner-step';

type Standing = {
  user: AuthUser | null;
  signupIntent: SignupIntent | null;
  needsStore: boolean;
  /** Stored on the device. Its own `signupIntent` may be a path that the user has only looked at. */
  draft: OnboardingDraft;
};

const STORE_STEPS = OWNER_STEPS.slice(OWNER_STEPS.indexOf('store-landing'));

/** The page of the step. An unknown step leads to the first page, and so does one about a finished organization. */
function ownerHref(step: OnboardingDraft['currentStep'], needsStore: boolean): Href {
  const known = (needsStore ? STORE_STEPS : OWNER_STEPS).find((own) => own === step);
  return ownerStepHref(known ?? 'owner');
}

/** The page where an unfinished set-up continues, or null if the user has to choose a set-up first. */
export function resumeHref({ user, signupIntent, needsStore, draft }: Standing): Href | null {
  const isFinished = draft.currentStep === 'done';
  switch (stageOf(user, signupIntent)) {
    case 'newUser':
      // Nothing is chosen yet, but the user may have begun to read about the affiliates.
      return draft.signupIntent === 'affiliate' ? APP_ROUTES.affiliateOnboarding : null;
    case 'creatingBusiness':
      return isFinished ? APP_ROUTES.appIndex : ownerHref(draft.currentStep, needsStore);
    case 'joining':
    case 'withoutBusiness':
      return isFinished ? APP_ROUTES.appIndex : APP_ROUTES.membershipInvitations;
    default:
      // The others have no set-up to continue.
      return resolvePostAuthHref({ isLoggedIn: true, guestOnboardingCompleted: true, user, signupIntent });
  }
}
