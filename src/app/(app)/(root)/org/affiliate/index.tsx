export { AffiliateDashboardPage as default } from '@/affiliate/affiliate-dashboard-page';
