export { VariantDetailsPage as default } from '@/products/details/variant-details-page';
