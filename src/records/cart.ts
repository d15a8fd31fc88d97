import type { Customer } from './customer';
import type { SalePayload } from './sale-requests';

/** A cart. It is only stored on the device. */
export interface OfflineCart {
  id: string;
  title: string;
  customer?: Customer;
  store_id: number;
  items: CartLine[];
  quantity: number;
  total_price: number;
  /** A `Date` in memory, an ISO text after it was stored. */
  created_at: string | Date;
  updated_at: string | Date;
  /** The cart's sale, if it was sent and got no answer yet: the cart takes no changes. */
  unsettledSale?: SalePayload;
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
  /** The variant has a fixed price, even if the store allows changes. */
  is_fixed_price?: boolean;
  /** The selling price of one unit. Units added later at a different price don't change it. */
  price: number;
  /** Price × quantity. After units were added at a different price, the sum of both amounts. */
  total_price: number;
  product_title: string;
  product_image?: string | null;
}
