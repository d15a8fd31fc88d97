import type { SaleDeliveryMethod, SaleItem, SaleRecord } from '@/records/sale';
import type { Collection } from '../core/collection';

export interface SaleItemRow
  extends Pick<SaleItem, 'id' | 'title' | 'product_title' | 'product_image' | 'quantity' | 'price'> {
  variant: number;
  delivered_qty: number;
  returned_qty: number;
  backordered_qty: number;
}

/** A sale as it is booked; its states and sums follow from items and records. */
export interface SaleRow {
  id: number;
  store: number;
  sale_ref: string;
  title: string;
  sold_at: string;
  sold_by: number;
  customer: number | null;
  delivery_method: SaleDeliveryMethod;
  items: SaleItemRow[];
  /** Given away: nothing is owed. */
  free: boolean;
  cancelled: boolean;
  records: SaleRecord[];
  receipt: string | null;
}

declare module '../core/data' {
  interface Collections {
    sales: Collection<SaleRow>;
  }
}
