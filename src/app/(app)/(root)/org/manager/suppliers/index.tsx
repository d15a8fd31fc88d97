export { SuppliersHubPage as default } from '@/suppliers/hub/suppliers-hub-page';
