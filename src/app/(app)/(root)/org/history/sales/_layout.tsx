export { SalesLayout as default } from '@/sales/history/sales-layout';
