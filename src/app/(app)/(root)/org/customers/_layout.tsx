export { Layout as default } from '@/sales/customers/customers-layout';
