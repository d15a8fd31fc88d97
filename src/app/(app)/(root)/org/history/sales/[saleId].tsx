export { SaleDetailContent as default } from '@/sales/detail/sale-detail-page';
