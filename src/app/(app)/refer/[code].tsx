export { ReferralDeepLinkPage as default } from '@/affiliate/referral-deep-link-page';
