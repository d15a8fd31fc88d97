export { AffiliateEarningsPage as default } from '@/affiliate/affiliate-earnings-page';
