import { areaStack } from '@/pages/area-stack';

export const OnboardingLayout = areaStack(
  'index',
  'owner',
  'membership',
  'affiliate',
  'help',
  'account',
  'invitations',
);
export const InvitationsLayout = areaStack('index', 'review', 'welcome', 'profile');
/** The same pages for people who are at home in another business. */
export const ReceivedInvitationsLayout = areaStack('index', 'review');
export const AffiliateOnboardingLayout = areaStack('index', 'profile');
