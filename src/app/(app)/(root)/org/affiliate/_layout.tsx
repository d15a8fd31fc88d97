export { AffiliateLayout as default } from '@/affiliate/affiliate-layout';
