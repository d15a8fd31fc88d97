import type { AuthUser } from '@/records/user';
import { APP_ROUTES } from './app-routes';
import { isAtHome } from './start-up-routing';

type User = AuthUser | null | undefined;

/**
 * The page with the received invitations. A user who works in a business has them there, since the onboarding is closed
 * to them.
 */
export const invitationRoutes = (user: User) =>
  isAtHome(user)
    ? { list: APP_ROUTES.orgInvitations, review: APP_ROUTES.orgInvitationReview }
    : { list: APP_ROUTES.membershipInvitations, review: APP_ROUTES.membershipInvitationReview };

const IN_SET_UP = /^\s*\/\(app\)(\/\(root\))?\/onboarding(\/membership)?\/invitations(?=\/review|[\s?]|$)/;

/** Whether a route leads to the invitations of the onboarding. */
export const isInvitationInSetUp = (route: string) => IN_SET_UP.test(route);

/** The route of a notification, changed to the page that is open to this user. */
export const openRoute = <Route>(route: Route, user: User): Route | string =>
  typeof route === 'string' && isAtHome(user) ? route.replace(IN_SET_UP, APP_ROUTES.orgInvitations) : route;
