import type { AuthOnboardingState } from '@/core/session/auth-context';

const DEFERRED_FRAGMENTS = [
  '/employee/jobs',
  '/employee/join',
  '/employee/attendance',
  '/employee/discover',
  '/join-requests',
  '/manager/organization/jobs',
  '/applications',
  '/offers',
  '/announcements',
];
const JOINER_SETUP_FRAGMENTS = [
  '/onboarding/membership/invitations/welcome',
  '/onboarding/membership/invitations/profile',
  '/onboarding/account',
];

/** A path as the user sees it. Backends also name the router's groups: "/(app)/(root)/org/store". */
export const withoutGroups = (path: string) => path.replace(/\/\([^/]*\)/g, '');

/** Pages that exist but are not offered yet. */
export const isDeferredRoute = (path: string) => DEFERRED_FRAGMENTS.some((fragment) => path.includes(fragment));

/** Where a joining member may be while the set-up is pending. */
export const isJoinerSetupRoute = (path?: string | null) =>
  JOINER_SETUP_FRAGMENTS.some((fragment) => (path ?? '').includes(fragment));

/** Whether a notification may open this route. What is shown there is for the backend to judge. */
export function isPermissionSafeNotificationRoute(route: unknown): route is string {
  if (typeof route !== 'string') return false;
  const path = route.trim();
  const isInside = path.startsWith('/org') || path.startsWith('/(app)');
  return isInside && !path.includes('://') && !isDeferredRoute(path);
}

type Standing = {
  onboardingState: AuthOnboardingState;
  joinerOnboardingRequired: boolean;
  isAppLocked?: boolean;
};

/** Which parts of the signed-in area a user may enter. The unlock page lies in the workspace, so a lock opens it. */
export const allowedAreas = ({ onboardingState, joinerOnboardingRequired, isAppLocked = false }: Standing) => ({
  onboarding: onboardingState === 'welcome' || onboardingState === 'setup' || onboardingState === 'blocked',
  workspace: isAppLocked || (onboardingState === 'ready' && !joinerOnboardingRequired),
});
