export { ReceivedInvitationsLayout as default } from '@/onboarding/onboarding-layout';
