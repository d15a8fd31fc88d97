import type { Href } from 'expo-router';
import { isOwnerRole, resolveUserRole } from '@/core/permissions/roles';
import { isActivatedAffiliate } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES } from '@/core/routes/app-routes';
import type { AuthUser, SignupIntent } from '@/records/user';
import { type OnboardingDraft, OWNER_STEPS } from './draft/onboarding-draft';
import { ownerStepHref } from './owner/use-owner-step';

type Standing = {
  user: AuthUser | null;
  signupIntent: SignupIntent | null;
  hasOrganization: boolean;
  needsStore: boolean;
  draft: OnboardingDraft;
};

const STORE_STEPS = OWNER_STEPS.slice(OWNER_STEPS.indexOf('store-landing'));

/** Unknown steps lead to the first page. If only the store is missing, so do steps about the organization. */
function ownerHref(step: OnboardingDraft['currentStep'], needsStore: boolean): Href {
  if (step === 'done') return APP_ROUTES.appIndex;
  const known = (needsStore ? STORE_STEPS : OWNER_STEPS).find((own) => own === step);
  return ownerStepHref(known ?? 'owner');
}

/** The page where an unfinished set-up continues, or null if the user has to choose a set-up first. */
export function resumeHref({ user, signupIntent, hasOrganization, needsStore, draft }: Standing): Href | null {
  if (signupIntent === 'affiliate') return hasOrganization ? APP_ROUTES.workspaceHome : APP_ROUTES.orgAffiliate;
  if (isActivatedAffiliate(user) && !signupIntent) return APP_ROUTES.orgAffiliate;

  const role = resolveUserRole(user, signupIntent);
  if (isOwnerRole(role) || signupIntent === 'owner') return ownerHref(draft.currentStep, needsStore);
  if (role || signupIntent)
    return draft.currentStep === 'done' ? APP_ROUTES.appIndex : APP_ROUTES.membershipInvitations;
  return draft.signupIntent === 'affiliate' ? APP_ROUTES.affiliateOnboarding : null;
}
