export { AffiliateSharePage as default } from '@/affiliate/affiliate-share-page';
