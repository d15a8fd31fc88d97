export { AffiliateProfile as default } from '@/affiliate/profile/affiliate-profile';
