import type { SaleDeliveryMethod, SaleItem } from '@/records/sale';
import type { SaleDocument } from '@/records/sale-document';
import type { PaymentMethod, ReturnCondition } from '@/records/sale-requests';
import type { Collection } from '../core/collection';

/** A line of a sale as it was sold. Delivered and returned units are counted from the stock movements. */
export interface SaleItemRow
  extends Pick<SaleItem, 'id' | 'title' | 'product_title' | 'product_image' | 'quantity' | 'price' | 'total_price'> {
  variant: number;
}

/** A sale as it was made. Its sums and states are worked out from stock movements and payments. */
export interface SaleRow {
  id: number;
  store: number;
  sale_ref: string;
  title: string;
  sold_at: string;
  sold_by: number;
  customer: number | null;
  items: SaleItemRow[];
  /** Given away: nothing is owed. */
  free: boolean;
  /** Goods or money went back, so nothing more is handed over. */
  reversed: boolean;
  receipt: string | null;
  /** The "Idempotency-Key" of the call that made it. */
  key: string | null;
}

/** The common fields of a sale's records. */
interface RecordRow {
  id: number;
  store: number;
  sale: number;
  user: number;
  note: string;
  proof: string | null;
  created_at: string;
  key: string | null;
}

/** A payment or refund of a sale. All sums on the pages are sums of these. */
export interface PaymentRow extends RecordRow {
  type: 'sale' | 'sale_refund';
  /** "exchange": no money moved, the value of returned goods was credited to the replacement sale. */
  method: PaymentMethod | 'exchange';
  amount: number;
  /** The delivery or return that was entered with the payment. */
  record: number | null;
}

export interface DeliveryRow extends RecordRow {
  delivery_method: SaleDeliveryMethod;
  /** Units by the id of the sale's line. */
  items: { line: number; quantity: number }[];
}

export interface ReturnedItemRow {
  line: number;
  quantity: number;
  /** How many units came back in each condition. */
  conditions: Partial<Record<ReturnCondition, number>>;
  reason: string;
  note: string;
}

export interface ReturnRow extends RecordRow {
  /** Only a completed return has changed stock and money. */
  status: 'pending' | 'rejected' | 'completed';
  items: ReturnedItemRow[];
  refund: { amount: number; method: PaymentMethod };
  /** How many units of the sale had come back when it was completed. */
  returned_before?: number;
  /** The manager's reason for rejecting it. */
  decision?: string;
}

export interface DocumentRow extends SaleDocument {
  store: number;
  sale: number;
  /** Lets anybody check the document. Empty if its QR code is for staff only. */
  token: string;
}

declare module '../core/data' {
  interface Collections {
    sales: Collection<SaleRow>;
    payments: Collection<PaymentRow>;
    deliveries: Collection<DeliveryRow>;
    returns: Collection<ReturnRow>;
    documents: Collection<DocumentRow>;
  }
  interface PathRowsInStore {
    sale: SaleRow;
    return: ReturnRow;
  }
}
