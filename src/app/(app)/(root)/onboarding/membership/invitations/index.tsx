export { MembershipInvitationsScreen as default } from '@/onboarding/membership/invitations-page';
