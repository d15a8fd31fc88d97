export { AffiliateProfileScreen as default } from '@/onboarding/affiliate/affiliate-profile-screen';
