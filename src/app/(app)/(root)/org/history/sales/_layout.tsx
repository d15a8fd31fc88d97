export { SalesLayout as default } from '@/sales/history/history-layout';
