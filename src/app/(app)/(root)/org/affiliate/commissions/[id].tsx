export { AffiliateCommissionDetailPage as default } from '@/affiliate/affiliate-commission-detail-page';
