/** A store's customer. */
export interface Customer {
  id: number;
  first_name?: string;
  last_name?: string;
  full_name?: string;
  phone?: string;
  email?: string;
  address?: string;
  store?: number;
  total_orders?: number;
  total_spent?: number | null;
  last_order_at?: string | null;
  created_at?: string;
  recent_sales?: CustomerSale[];
}

export interface CustomerSale {
  id: number;
  sale_ref?: string;
  title?: string;
  sold_at?: string;
  total_price?: number;
  store?: number | { id: number };
}
