export { FormLayout as default } from '@/products/form/form-layout';
