export { OnboardingIndexScreen as default } from '@/onboarding/onboarding-index-screen';
