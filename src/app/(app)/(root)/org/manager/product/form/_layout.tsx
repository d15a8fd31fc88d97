export { ProductFormLayout as default } from '@/products/product-layout';
