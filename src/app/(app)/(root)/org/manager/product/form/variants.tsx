export { ProductVariantsPage as default } from '@/products/variants/product-variants-page';
