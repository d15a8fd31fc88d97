export { SalesListPage as default } from '@/sales/history/sales-list-page';
