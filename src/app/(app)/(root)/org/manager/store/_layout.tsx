export { StoreLayout as default } from '@/stores/store-layout';
