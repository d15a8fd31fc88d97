import type { PurchaseOrderInvoice, PurchaseOrderShipment, PurchaseOrderStatus } from '@/records/purchase-order';
import type { Collection } from '../core/collection';

/** A variant that its organization offers wholesale. */
export interface CatalogItemRow {
  id: number;
  organization: number;
  variant: number;
  supplier_price: string;
  moq: number;
  is_published: boolean;
}

/** A supplier's item that was imported into a buyer's store, as this variant. */
interface CatalogImportRow {
  id: number;
  catalogItem: number;
  store: number;
  variant: number;
  /** The supplier's product. Its variants are imported into one product of the buyer. */
  original: number;
}

export interface PurchaseOrderRow {
  id: number;
  reference: string;
  buyer: number;
  supplier: number;
  /** The buyer's store, where the goods go. */
  store: number;
  /** Set when the store is deleted. */
  store_name?: string;
  status: PurchaseOrderStatus;
  /** Null for a draft, which the supplier doesn't see. */
  submitted_at: string | null;
  created_at: string;
}

export interface PurchaseOrderLineRow {
  id: number;
  order: number;
  catalogItem: number;
  title: string;
  quantity: number;
  unit_price: string;
}

/** Received units of one line. A line can have several receipts. */
interface PurchaseReceiptRow {
  id: number;
  line: number;
  quantity: number;
  key: string;
  /** The stock batch of these units in the buyer's store. */
  batch: number;
  created_at: string;
}

export interface ShipmentRow extends PurchaseOrderShipment {
  id: number;
  order: number;
  created_at: string;
}

export interface InvoiceRow extends PurchaseOrderInvoice {
  id: number;
  order: number;
  due_date: string | null;
  created_at: string;
}

declare module '../core/data' {
  interface Collections {
    catalogItems: Collection<CatalogItemRow>;
    catalogImports: Collection<CatalogImportRow>;
    purchaseOrders: Collection<PurchaseOrderRow>;
    purchaseOrderLines: Collection<PurchaseOrderLineRow>;
    purchaseReceipts: Collection<PurchaseReceiptRow>;
    shipments: Collection<ShipmentRow>;
    invoices: Collection<InvoiceRow>;
  }
  interface PathRows {
    purchaseOrder: PurchaseOrderRow;
  }
}
