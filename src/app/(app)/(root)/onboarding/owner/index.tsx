export { OwnerOnboardingPage as default } from '@/onboarding/owner/owner-onboarding-page';
