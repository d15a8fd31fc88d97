export { AffiliateOnboardingLayout as default } from '@/onboarding/onboarding-layout';
