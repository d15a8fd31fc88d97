/** A store's customer, as lists carry them. */
export interface Customer {
  id: number;
  store: number;
  first_name: string;
  last_name: string;
  full_name: string;
  /** Like the next two, empty where the customer gave none. */
  phone: string;
  email: string;
  address: string;
  total_orders: number;
  /** None: the user may not see what was spent. */
  total_spent: number | null;
  /** None: the customer has not bought anything yet. */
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

/** What a new customer is saved from; texts that nobody filled in are empty. */
export interface CustomerDraft {
  store: number;
  first_name: string;
  last_name: string;
  phone: string;
  email: string;
  address: string;
}
