import type { OrganizationBrief } from './supplier';

export type PurchaseOrderStatus =
  'draft' | 'submitted' | 'approved' | 'preparing' | 'dispatched' | 'delivered' | 'completed' | 'cancelled';

export interface PurchaseOrderLine {
  id: number;
  title: string;
  quantity: number;
  quantity_received: number;
  unit_price?: number | string | null;
  /** The buyer's own variant for these goods. Missing until the buyer has imported the supplier's item. */
  retailer_variant?: number | null;
}

/** An order of one organization to another. Both see it. */
export interface PurchaseOrder {
  id: number;
  reference: string;
  status: PurchaseOrderStatus;
  buyer: OrganizationBrief;
  supplier: OrganizationBrief;
  /** The store that gets the goods. */
  store_name: string;
  /** Missing in some lists. */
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

/** Received goods of one order line. Each key counts once. */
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
