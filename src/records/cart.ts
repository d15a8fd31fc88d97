import type { Customer } from './customer';

/** A cart that lives on this device only. */
export interface OfflineCart {
  id: string;
  title: string;
  customer?: Customer;
  store_id: number;
  items: CartLine[];
  quantity: number;
  total_price: number;
  /** A date when built, its ISO text once it has been stored. */
  created_at: string | Date;
  updated_at: string | Date;
}

export interface CartLine {
  id: string;
  title: string;
  variant_id: number;
  quantity: number;
  /** Units covered by stock on hand, reserved units included. */
  available_qty: number;
  stock_available_qty: number;
  qty_from_reserved: number;
  backordered_qty: number;
  delivered_qty: number;
  reserved_qty: number;
  cost_price: number;
  /** The variant itself sells at one price only, whatever the store allows. */
  is_fixed_price?: boolean;
  /** All of it costs what the list asked as it was put in: nobody has agreed on anything else. */
  is_listed?: boolean;
  /** Of one unit, or of the first ones where units of several prices were joined. */
  price: number;
  total_price: number;
  /** Units of several prices, in the order in which they were joined. */
  parts?: { quantity: number; total_price: number }[];
  product_title: string;
  product_image?: string | null;
  /** The variant's stock as the last synchronisation saw it. */
  variant?: { id: number; quantity: number };
}
