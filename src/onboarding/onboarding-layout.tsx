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
export const AffiliateOnboardingLayout = areaStack('index', 'profile');
