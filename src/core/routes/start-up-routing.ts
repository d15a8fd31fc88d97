import type { Href } from 'expo-router';
import { isEmployeeFamilyRole, isOwnerRole, resolveUserRole } from '@/core/permissions/roles';
import type { AuthOnboardingState } from '@/core/session/auth-context';
import type { AuthUser, MembershipRole, SignupIntent } from '@/records/user';
import { isActivatedAffiliate } from './affiliate-accounts';
import { APP_ROUTES, membershipInvitationsHref } from './app-routes';

type User = AuthUser | null | undefined;

/** Whether the membership is suspended or has ended. The business is still in the user record then. */
export const isBlocked = (user: User) => {
  const status = user?.current_org?.membership_status;
  return status === 'suspended' || status === 'inactive';
};

/** Why a former or suspended member can't enter. */
export const lossText = (place: string | undefined, isSuspended: boolean) =>
  isSuspended ? `Your membership of ${place} is suspended.` : `You no longer work in ${place}.`;

const worksInOrganization = (user: User) => Boolean(user?.current_org) && !isBlocked(user);
const hasAnyStore = (user: User) => Boolean(user?.current_store || user?.current_org?.stores?.length);

/** How far a signed-in user has come on the way into a business. */
export type Stage =
  | 'suspendedOrFormer'
  | 'affiliate'
  | 'newUser'
  | 'joining'
  | 'withoutBusiness'
  | 'creatingBusiness'
  | 'confirmingProfile'
  | 'working';

/** The user's first page, and the state that decides which areas of the app they may enter. */
const STAGES: Record<Stage, { firstPage: Href; state: AuthOnboardingState }> = {
  suspendedOrFormer: { firstPage: membershipInvitationsHref('no-active-membership'), state: 'blocked' },
  affiliate: { firstPage: APP_ROUTES.orgAffiliate, state: 'ready' },
  newUser: { firstPage: APP_ROUTES.onboardingPath, state: 'welcome' },
  joining: { firstPage: membershipInvitationsHref('no-active-membership'), state: 'setup' },
  withoutBusiness: { firstPage: APP_ROUTES.onboardingPath, state: 'setup' },
  creatingBusiness: { firstPage: APP_ROUTES.ownerOnboarding, state: 'setup' },
  confirmingProfile: { firstPage: APP_ROUTES.membershipWelcome, state: 'setup' },
  working: { firstPage: APP_ROUTES.workspaceHome, state: 'ready' },
};

/** `intent` is the path that the user chose at sign-up: to create a business, to join one, or to refer others. */
export function stageOf(user: User, intent: SignupIntent | null): Stage {
  const role = resolveUserRole(user, intent);
  const isFormer = user?.current_org?.membership_status === 'inactive';
  // Former members can become affiliates.
  if (isBlocked(user) && !(isFormer && intent === 'affiliate')) return 'suspendedOrFormer';
  if (worksInOrganization(user)) {
    if (isOwnerRole(role) && !hasAnyStore(user)) return 'creatingBusiness';
    return isEmployeeFamilyRole(role) && user?.member_onboarding_required ? 'confirmingProfile' : 'working';
  }
  if (intent === 'affiliate' || (!intent && isActivatedAffiliate(user))) return 'affiliate';
  if (intent === 'owner' || isOwnerRole(role)) return 'creatingBusiness';
  if (intent === 'join') return 'joining';
  return role ? 'withoutBusiness' : 'newUser';
}

/** Whether the user works in a business. The app then starts there. */
export const worksInBusiness = (user: User) => Boolean(resolveUserRole(user)) && stageOf(user, null) === 'working';

type Known = { isLoggedIn: boolean; user: User; signupIntent: SignupIntent | null };

/** The page on which the user starts. It is always one that they may enter. */
export function resolvePostAuthHref(session: Known & { guestOnboardingCompleted: boolean }): Href {
  if (session.isLoggedIn) return STAGES[stageOf(session.user, session.signupIntent)].firstPage;
  return session.guestOnboardingCompleted ? APP_ROUTES.signIn : APP_ROUTES.guestOnboarding;
}

type AuthOnboardingRecord = {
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

/** What the session tells the pages about the user's role and set-up. */
export function resolveAuthOnboarding({ isLoggedIn, user, signupIntent }: Known): AuthOnboardingRecord {
  const effectiveRole = resolveUserRole(user, signupIntent);
  const ownerRole = isOwnerRole(effectiveRole);
  const isMemberFamily = isEmployeeFamilyRole(effectiveRole);
  const hasOrganization = worksInOrganization(user);
  const hasStore = hasAnyStore(user);
  return {
    membershipRole: resolveUserRole(user),
    effectiveRole,
    ownerRole,
    isMemberFamily,
    hasRole: Boolean(effectiveRole),
    hasOrganization,
    hasStore,
    needsStore: ownerRole && hasOrganization && !hasStore,
    joinerOnboardingRequired: Boolean(user?.member_onboarding_required) && isMemberFamily && hasOrganization,
    onboardingState: isLoggedIn ? STAGES[stageOf(user, signupIntent)].state : 'guest',
  };
}
