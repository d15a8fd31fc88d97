export { OnboardingInvitationsScreen as default } from '@/onboarding/membership/invitations-page';
