export { SupplierPublicPage as default } from '@/suppliers/directory/supplier-public-page';
