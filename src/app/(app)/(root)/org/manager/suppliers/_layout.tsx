export { SuppliersLayout as default } from '@/suppliers/suppliers-layout';
