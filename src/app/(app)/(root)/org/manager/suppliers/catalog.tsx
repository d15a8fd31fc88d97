export { SupplierCatalogManagePage as default } from '@/suppliers/catalogue/catalog-manage-page';
