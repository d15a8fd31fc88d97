export { SalesOverviewPage as default } from '@/sales/history/sales-overview-page';
