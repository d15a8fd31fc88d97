export { OnboardingHelpScreen as default } from '@/onboarding/help/onboarding-help-page';
