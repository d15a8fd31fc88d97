export { ProductDetailsPage as default } from '@/products/details/product-details-page';
