/*
 * Sorts existing routes into groups by purpose. The paths are defined in the imported route
 * modules, so a change there carries over to these groups.
 */
import { APP_ROUTES } from '@/core/routes/app-routes';
import { onboardingRoutes, workspaceRoutes } from '@/core/routes/workspace-routes';

const { signIn, signUp, resetPassword } = APP_ROUTES;

export const AUTH_ROUTES = { signIn, signUp, resetPassword };
export const OWNER_ONBOARDING_ROUTES = {
  path: APP_ROUTES.onboardingPath,
  index: APP_ROUTES.ownerOnboarding,
  welcome: APP_ROUTES.ownerOnboardingReady,
  step: onboardingRoutes.ownerStep,
};
export const MEMBERSHIP_ROUTES = {
  invitations: APP_ROUTES.membershipInvitations,
  invitationReview: APP_ROUTES.membershipInvitationReview,
  invitationReviewHref: onboardingRoutes.membershipInvitationReview,
};
export const orgRoutes = workspaceRoutes;
/**
 * Refers to the same objects as the constants above, so the groups cannot drift apart from them.
 */
export const ACTIVE_ROUTE_GROUPS = {
  auth: AUTH_ROUTES,
  membership: MEMBERSHIP_ROUTES,
  ownerOnboarding: OWNER_ONBOARDING_ROUTES,
  workspace: workspaceRoutes,
};
