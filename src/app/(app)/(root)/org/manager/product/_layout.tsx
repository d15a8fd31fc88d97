export { ProductLayout as default } from '@/products/product-layout';
