export { OnboardingWelcomeScreen as default } from '@/onboarding/membership/onboarding-welcome-screen';
