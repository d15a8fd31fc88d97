export { CustomerDetailPage as default } from '@/sales/customers/customer-detail-page';
