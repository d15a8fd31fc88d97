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

/** The path without the router's groups: backends send "/(app)/(root)/org/store". */
export const withoutGroups = (path: string) => path.replace(/\/\([^/]*\)/g, '');

/** Pages that exist but are not in use yet. */
export const isDeferredRoute = (path: string) => DEFERRED_FRAGMENTS.some((fragment) => path.includes(fragment));

/** Pages that a new member may open during the onboarding. */
export const isJoinerSetupRoute = (path?: string | null) =>
  JOINER_SETUP_FRAGMENTS.some((fragment) => (path ?? '').includes(fragment));

type Session = { onboardingState: AuthOnboardingState; isAppLocked?: boolean };

/** The parts of the signed-in area that a user may enter. The unlock page is in the workspace, so a lock opens it. */
export const allowedAreas = ({ onboardingState, isAppLocked = false }: Session) => ({
  onboarding: onboardingState === 'welcome' || onboardingState === 'setup' || onboardingState === 'blocked',
  workspace: isAppLocked || onboardingState === 'ready',
});
