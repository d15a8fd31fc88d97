import type { Href } from 'expo-router';
import { isEmployeeFamilyRole, isOwnerRole, resolveUserRole } from '@/core/permissions/roles';
import type { AuthOnboardingState } from '@/core/session/auth-context';
import type { AuthUser, MembershipRole, SignupIntent } from '@/records/user';
import { isActivatedAffiliate } from './affiliate-accounts';
import { APP_ROUTES, membershipInvitationsHref } from './app-routes';

type User = AuthUser | null | undefined;

export type AuthOnboardingRecord = {
  /** The role in the user record. */
  membershipRole: MembershipRole | undefined;
  /** The role in the user record, else the role that belongs to the path chosen at sign-up. */
  effectiveRole: MembershipRole | undefined;
  ownerRole: boolean;
  isMemberFamily: boolean;
  hasRole: boolean;
  hasOrganization: boolean;
  hasStore: boolean;
  needsStore: boolean;
  joinerOnboardingRequired: boolean;
  onboardingState: AuthOnboardingState;
};

/** Whether the membership is suspended or has ended. The business is still in the user record then. */
export const isBlocked = (user: User) => {
  const status = user?.current_org?.membership_status;
  return status === 'suspended' || status === 'inactive';
};

/** Why a former or suspended member can't enter. */
export const lossText = (place: string | undefined, isSuspended: boolean) =>
  isSuspended ? `Your membership of ${place} is suspended.` : `You no longer work in ${place}.`;

const leadsToAffiliates = (user: User, intent: SignupIntent | null) =>
  intent === 'affiliate' || (isActivatedAffiliate(user) && intent !== 'owner' && intent !== 'join');

/** Former members can become affiliates. */
const isKeptOut = (user: User, intent: SignupIntent | null) =>
  isBlocked(user) && !(intent === 'affiliate' && user?.current_org?.membership_status === 'inactive');

type Known = { isLoggedIn: boolean; user: User; signupIntent: SignupIntent | null };

export function resolveAuthOnboarding({ isLoggedIn, user, signupIntent }: Known): AuthOnboardingRecord {
  const membershipRole = resolveUserRole(user);
  const effectiveRole = resolveUserRole(user, signupIntent);
  const ownerRole = isOwnerRole(effectiveRole);
  const isMemberFamily = isEmployeeFamilyRole(effectiveRole);
  const hasOrganization = Boolean(user?.current_org) && !isBlocked(user);
  const hasStore = Boolean(user?.current_store) || Boolean(user?.current_org?.stores?.length);
  const joinerOnboardingRequired = Boolean(user?.member_onboarding_required) && isMemberFamily && hasOrganization;

  const stateOf = (): AuthOnboardingState => {
    if (!isLoggedIn) return 'guest';
    if (isKeptOut(user, signupIntent)) return 'blocked';
    if (!hasOrganization && leadsToAffiliates(user, signupIntent)) return 'ready';
    if (!hasOrganization && !signupIntent && !membershipRole) return 'welcome';
    if (joinerOnboardingRequired || (ownerRole && !hasStore)) return 'setup';
    return hasOrganization ? 'ready' : 'setup';
  };

  return {
    membershipRole,
    effectiveRole,
    ownerRole,
    isMemberFamily,
    hasRole: Boolean(effectiveRole),
    hasOrganization,
    hasStore,
    needsStore: ownerRole && hasOrganization && !hasStore,
    joinerOnboardingRequired,
    onboardingState: stateOf(),
  };
}

/** Whether the user works in a business. The app then starts there. */
export function isAtHome(user: User): boolean {
  const standing = resolveAuthOnboarding({ isLoggedIn: true, user, signupIntent: null });
  return standing.onboardingState === 'ready' && standing.hasOrganization && Boolean(standing.membershipRole);
}

type Session = Known & {
  hasOrganization: boolean;
  hasStore: boolean;
  joinerOnboardingRequired: boolean;
  guestOnboardingCompleted: boolean;
};

/** The page on which the user starts. It is always one that they may enter. */
export function resolvePostAuthHref(session: Session): Href {
  const { isLoggedIn, user, signupIntent, hasOrganization, hasStore } = session;
  if (!isLoggedIn) return session.guestOnboardingCompleted ? APP_ROUTES.signIn : APP_ROUTES.guestOnboarding;
  if (isKeptOut(user, signupIntent)) return membershipInvitationsHref('no-active-membership');
  if (hasOrganization) {
    const role = resolveUserRole(user, signupIntent);
    if (isOwnerRole(role) && !hasStore) return APP_ROUTES.ownerOnboarding;
    return isEmployeeFamilyRole(role) && session.joinerOnboardingRequired
      ? APP_ROUTES.membershipWelcome
      : APP_ROUTES.workspaceHome;
  }
  if (leadsToAffiliates(user, signupIntent)) return APP_ROUTES.orgAffiliate;
  if (signupIntent === 'owner' || isOwnerRole(resolveUserRole(user, signupIntent))) return APP_ROUTES.ownerOnboarding;
  if (signupIntent === 'join') return membershipInvitationsHref('no-active-membership');
  return APP_ROUTES.onboardingPath;
}
