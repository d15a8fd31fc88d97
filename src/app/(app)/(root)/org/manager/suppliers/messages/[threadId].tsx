export { SupplierThreadPage as default } from '@/suppliers/messages/thread-page';
