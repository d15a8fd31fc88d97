export { AffiliateCampaignPage as default } from '@/affiliate/affiliate-campaign-page';
