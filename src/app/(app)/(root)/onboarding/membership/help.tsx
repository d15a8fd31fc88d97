export { MembershipHelpScreen as default } from '@/onboarding/help/onboarding-help-page';
