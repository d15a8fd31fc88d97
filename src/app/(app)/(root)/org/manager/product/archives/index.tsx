export { ProductArchivesPage as default } from '@/products/archives/archives-page';
