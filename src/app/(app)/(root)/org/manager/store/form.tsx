export { StoreFormPage as default } from '@/stores/store-form/store-form-page';
