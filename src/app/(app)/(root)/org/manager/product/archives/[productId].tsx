export { ArchivedProductDetailPage as default } from '@/products/archives/archived-product-page';
