export { PurchaseOrderDetailPage as default } from '@/suppliers/order/purchase-order-detail-page';
