export { ProductImportPage as default } from '@/products/import/import-page';
