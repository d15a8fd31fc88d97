export { SupplierMessagesPage as default } from '@/suppliers/messages/messages-page';
