export { InvitationsPage as default } from '@/onboarding/membership/invitations-page';
