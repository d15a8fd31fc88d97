export { SupplierCustomersPage as default } from '@/suppliers/customers/supplier-customers-page';
