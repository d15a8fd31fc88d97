export { AffiliateNetworkPage as default } from '@/affiliate/affiliate-network-page';
