export { VariantLayout as default } from '@/products/product-layout';
