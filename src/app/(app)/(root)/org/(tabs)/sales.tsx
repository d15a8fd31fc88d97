export { SalesHistoryScreen as default } from '@/sales/history/sales-list-page';
