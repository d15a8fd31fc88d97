import type { PurchaseOrderInvoice, PurchaseOrderShipment, PurchaseOrderStatus } from '@/records/purchase-order';
import type { Collection } from '../core/collection';
import type { ProductRow, VariantRow } from '../products/rows';

/** A variant that its organization offers wholesale. */
export interface CatalogItemRow {
  id: number;
  organization: number;
  variant: number;
  supplier_price: string;
  moq: number;
  is_published: boolean;
}

/** What a supplier's item has become in a buyer's store. */
interface CatalogImportRow {
  id: number;
  catalogItem: number;
  store: number;
  variant: number;
  /** The supplier's product. Its variants are imported into one product of the buyer. */
  original: number;
}

export interface Goods {
  product: ProductRow;
  variant: VariantRow;
}

export interface PurchaseOrderRow {
  id: number;
  reference: string;
  buyer: number;
  supplier: number;
  /** The buyer's store, where the goods go. */
  store: number;
  /** Once that is gone. */
  store_name?: string;
  currency: string;
  status: PurchaseOrderStatus;
  /** None as long as it is a draft, which the supplier doesn't see. */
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
  /** As they were ordered: their supplier may have deleted them before they arrive. */
  goods: Goods;
}

/** Goods of one line that have arrived; what was received of a line is their sum. */
interface PurchaseReceiptRow {
  id: number;
  line: number;
  quantity: number;
  key: string;
  /** The batch that the goods are in the buyer's store. */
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
    invoice: InvoiceRow;
  }
}
