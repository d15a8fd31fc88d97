import type { SaleDeliveryMethod, SaleItem, SaleRecord } from '@/records/sale';

export interface SaleItemRow extends Required<Pick<SaleItem, 'id' | 'title' | 'product_title' | 'quantity' | 'price'>> {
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

export interface CustomerRow {
  id: number;
  store: number;
  first_name: string;
  last_name: string;
  phone: string;
  email: string;
  address: string;
  created_at: string;
}
