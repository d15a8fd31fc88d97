export { SupplierSearchPage as default } from '@/suppliers/directory/supplier-search-page';
