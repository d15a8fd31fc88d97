export { SupplierProfilePage as default } from '@/suppliers/profile/supplier-profile-page';
