export { ProductFormPage as default } from '@/products/form/product-form-page';
