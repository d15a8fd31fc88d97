export { SaleRecord as default } from '@/sales/record-sheet/sale-record';
