export { SupplierCatalogBrowsePage as default } from '@/suppliers/catalogue/catalog-browse-page';
