export { StoreLandingPage as default } from '@/onboarding/owner/store-landing-page';
