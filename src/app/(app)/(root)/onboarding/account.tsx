export { OnboardingAccountPage as default } from '@/onboarding/account/onboarding-account-page';
