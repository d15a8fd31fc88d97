import type { AuthUser } from '@/records/user';
import { APP_ROUTES } from './app-routes';
import { worksInBusiness } from './start-up-routing';

/**
 * The page with the received invitations. A user who works in a business has them there, since the onboarding is closed
 * to them.
 */
export const invitationRoutes = (user: AuthUser | null | undefined) =>
  worksInBusiness(user)
    ? { list: APP_ROUTES.orgInvitations, review: APP_ROUTES.orgInvitationReview }
    : { list: APP_ROUTES.membershipInvitations, review: APP_ROUTES.membershipInvitationReview };
