export { PurchaseOrdersPage as default } from '@/suppliers/orders-list/purchase-orders-page';
