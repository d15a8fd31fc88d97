import type { Person } from './person';

export type SaleStatus = 'active' | 'completed' | 'reversed' | 'partial_reversed' | 'cancelled';
export type SalePaymentStatus = 'paid' | 'partial' | 'unpaid' | 'free' | 'refunded' | 'partial_refunded';
export type SaleFulfillmentStatus =
  'delivered' | 'partial_delivery' | 'reserved' | 'backordered' | 'returned' | 'partial_returned' | 'released';
export type SaleItemStatus =
  'delivered' | 'partial_delivery' | 'partial_delivered' | 'reserved' | 'backordered' | 'returned' | 'partial_returned';
export type SaleDeliveryMethod = 'pickup' | 'home' | 'shipping';

/** A sale, in lists and on its own page. */
export interface Sale {
  id: number;
  /** A unique key for lists that show a sale several times. */
  local_id?: number | string | null;
  /** Not sent to the backend yet. */
  offline?: boolean | null;
  /** If it is empty, the app shows the id. */
  sale_ref: string;
  title: string;
  status: SaleStatus;
  payment_status: SalePaymentStatus;
  fulfillment_status: SaleFulfillmentStatus;
  sold_at: string;
  sold_by: Person | null;
  store: SaleStore;
  customer: SaleCustomer | null;
  items: SaleItem[];
  quantity: number;
  delivered_qty: number;
  total_price: number;
  amount_paid: number;
  amount_due: number;
  amount_refunded: number;
  /** Quantities and amounts after returns and refunds. */
  net_quantity: number;
  net_delivered: number;
  net_price: number;
  net_paid: number;
  receipt: string | null;
  /** Payments, deliveries and returns, oldest first. */
  records: SaleRecord[];
}

/** The store of a sale, with its rules. */
export interface SaleStore {
  id: number;
  allow_sale_returns: boolean;
  /** The store wants a photo of the receipt. */
  receipt_capture: boolean;
  receipt_generation_enabled: boolean;
  settings: { receipt_capture_enabled: boolean };
}

interface SaleCustomer {
  id: number;
  full_name: string;
  phone: string;
  address: string;
}

export interface SaleItem {
  id: number;
  title: string;
  product_title: string;
  product_image: string | null;
  variant: number | { id: number };
  quantity: number;
  price: number;
  total_price: number;
  delivered_qty: number;
  reserved_qty: number;
  returned_qty: number;
  status: SaleItemStatus;
  /** The suggested values for a return of this line. */
  conditions?: string[] | null;
  conditions_qty?: Record<string, number> | null;
  reason?: string | null;
  reasonNote?: string | null;
}

export type SaleRecord = SalePayment | SaleDelivery | SaleReturn;

interface Entry {
  id: number;
  /** The address of a photo. */
  proof: string | null;
  created_at: string;
}

export interface SalePayment extends Entry {
  record_type: 'payment';
  /** "sale", "sale_refund", "purchase" or another value of the backend. */
  type: string;
  method: string;
  amount: number;
  note: string;
  status: string;
  prev_paid: number;
  prev_refunded: number;
}

export interface SaleDelivery extends Entry {
  record_type: 'delivery';
  status: string;
  quantity: number;
  delivery_method: SaleDeliveryMethod;
  payment: SalePayment | null;
  items: SaleRecordItem[];
  prev_delivered: number;
}

export interface SaleReturn extends Entry {
  record_type: 'return';
  /** "pending", "rejected", "returned", "completed" or another value of the backend. */
  status: string;
  /** "returned" if all delivered units came back. */
  fulfillment_status: string;
  quantity: number;
  return_conditions: string[];
  note: string;
  items: SaleRecordItem[];
  payment: SalePayment | null;
  prev_returned: number;
}

export interface SaleRecordItem {
  id: number;
  quantity: number;
  conditions: string[];
  reason: string;
  note: string;
  sale_item: Pick<SaleItem, 'id' | 'title' | 'product_title' | 'product_image'>;
}
