export { AffiliateInsightsPage as default } from '@/affiliate/affiliate-insights-page';
