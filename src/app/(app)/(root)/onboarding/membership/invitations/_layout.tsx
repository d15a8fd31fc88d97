export { InvitationsLayout as default } from '@/onboarding/onboarding-layout';
