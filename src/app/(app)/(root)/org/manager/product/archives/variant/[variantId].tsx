export { ArchivedVariantDetailPage as default } from '@/products/archives/archived-variant-page';
