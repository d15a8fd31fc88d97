import type { Href } from 'expo-router';
import { isRecord } from '@/core/is-record';
import type { AuthUser } from '@/records/user';
import { APP_ROUTES } from './app-routes';
import { isDeferredRoute, withoutGroups } from './route-rules';
import { worksInBusiness } from './start-up-routing';

/** Whether a notification may open this route. The backend decides which data the page shows. */
export function isPermissionSafeNotificationRoute(route: unknown): route is string {
  if (typeof route !== 'string') return false;
  const path = route.trim();
  const isInside = path.startsWith('/org') || path.startsWith('/(app)');
  return isInside && !path.includes('://') && !isDeferredRoute(path);
}

/** The employee area is not in use: its layout redirects from each of its pages. */
const isParked = (path: string) => /^\/employee(\/|$)/.test(withoutGroups(path));

const SET_UP_INVITATIONS = /^\s*\/\(app\)(\/\(root\))?\/onboarding(\/membership)?\/invitations(?=\/review|[\s?]|$)/;

/** Whether a route leads to the invitations of the onboarding. */
export const isInvitationInSetUp = (route: string) => SET_UP_INVITATIONS.test(route);

/** The page that a notification opens, or null if notifications may not open it. */
export function notificationHref(
  { route, params }: { route?: unknown; params?: unknown },
  user: AuthUser | null,
): Href | null {
  if (!isPermissionSafeNotificationRoute(route) || isParked(route.trim())) return null;
  // Users who work in a business have their invitations there, since the onboarding is closed to them.
  const open = worksInBusiness(user) ? route.replace(SET_UP_INVITATIONS, APP_ROUTES.orgInvitations) : route;
  const pathname = open.trim();
  return (isRecord(params) && Object.keys(params).length ? { pathname, params } : pathname) as Href;
}
