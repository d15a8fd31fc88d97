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
  /** Of one unit. Units that join the line later don't change it. */
  price: number;
  /** Price times quantity; right after units of another price have joined, the sum of both. */
  total_price: number;
  product_title: string;
  product_image?: string | null;
}
