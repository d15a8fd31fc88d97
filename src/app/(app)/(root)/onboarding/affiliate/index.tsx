export { AffiliateOnboardingIntroPage as default } from '@/onboarding/affiliate/affiliate-onboarding-intro-page';
