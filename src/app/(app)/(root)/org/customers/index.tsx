export { CustomersListPage as default } from '@/sales/customers/customers-list-page';
