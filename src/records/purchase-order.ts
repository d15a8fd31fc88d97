import type { OrganizationBrief } from './supplier';

export type PurchaseOrderStatus =
  'draft' | 'submitted' | 'approved' | 'preparing' | 'dispatched' | 'delivered' | 'completed' | 'cancelled';

export interface PurchaseOrderLine {
  id: number;
  title: string;
  quantity: number;
  quantity_received: number;
  unit_price?: number | string | null;
  /** What the buyer's store books the goods to: none until the supplier's item was imported there. */
  retailer_variant?: number | null;
}

/** An order of one organization to another. Both see the same one. */
export interface PurchaseOrder {
  id: number;
  reference: string;
  status: PurchaseOrderStatus;
  buyer: OrganizationBrief;
  supplier: OrganizationBrief;
  /** Where the goods go. */
  store_name: string;
  /** What its prices are in: the supplier's own, when it was ordered. */
  currency?: string | null;
  /** None where a list leaves them out. */
  items: PurchaseOrderLine[];
}

export interface PurchaseOrderListParams {
  as?: 'buyer' | 'supplier';
  status?: PurchaseOrderStatus;
}

export interface PurchaseOrderDraft {
  store_id: number;
  supplier_organization_id: number;
  items: { catalog_item_id: number; quantity: number }[];
}

/** Goods of one line that have arrived. One key books once. */
export interface ReceiveReceipt {
  item_id: number;
  quantity: number;
  idempotency_key: string;
}

export interface PurchaseOrderShipment {
  status: string;
  tracking_number: string;
}

export interface PurchaseOrderInvoice {
  reference: string;
  status: string;
  amount: number | string;
}
