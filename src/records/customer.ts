/** A customer of a store, as in lists. */
export interface Customer {
  id: number;
  store: number;
  first_name: string;
  last_name: string;
  full_name: string;
  /** Phone, email and address are empty texts if they are unknown. */
  phone: string;
  email: string;
  address: string;
  total_orders: number;
  /** Missing if the user may not see it. */
  total_spent: number | null;
  /** Missing if the customer has not bought anything yet. */
  last_order_at: string | null;
  created_at: string;
}

export interface CustomerDetail extends Customer {
  recent_sales: CustomerSale[];
}

export interface CustomerSale {
  id: number;
  sale_ref?: string | null;
  title?: string | null;
  sold_at?: string | null;
  total_price?: number | null;
  store?: number | { id: number } | null;
}

/** The fields of a new customer. Empty texts are allowed. */
export interface CustomerDraft {
  store: number;
  first_name: string;
  last_name: string;
  phone: string;
  email: string;
  address: string;
}
