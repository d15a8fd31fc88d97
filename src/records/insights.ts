/** The numbers of the current store, or of the whole business. */
export type InsightScope = 'store' | 'organization';

/** A section of the numbers with its own permission. */
export type InsightCapability =
  | 'operations'
  | 'sales'
  | 'revenue'
  | 'cost'
  | 'expenses'
  | 'profit'
  | 'margin'
  | 'loss'
  | 'cash_flow'
  | 'inventory_value'
  | 'customer_metrics'
  | 'employee_metrics'
  | 'supplier_metrics'
  | 'comparisons';

/** A missing permission is not granted. */
export type InsightCapabilities = Partial<Record<InsightCapability, boolean>>;

/** The filter of a report. Without `store_id`, it is about all stores. */
export interface InsightsQueryParams {
  store_id?: number | null;
  /** Today is included. */
  days?: number | null;
  start_date?: string | null;
  end_date?: string | null;
  /** Only for the report on customers. */
  dormant_days?: number | null;
  /** Only for the report on suppliers. */
  delayed_days?: number | null;
}

type Money = number | string;

/** Something that needs attention. */
export interface FocusCard {
  code: string;
  title: string;
  detail: string;
  domain: string;
  /** "critical" or "warning". Other values only inform. */
  severity: string;
}

export interface InventoryHealth {
  status: string;
  low_stock_count: number;
  expiring_products_count: number;
  expired_products_count?: number;
  stock?: { available: number; reserved: number; backordered: number; damaged: number; lost: number };
  movement?: { events: number; net_on_hand: number };
  inventory_value?: Money;
  product_velocity?: { title: string; units: number }[];
  low_stock_sample?: {
    store: { id: number; name: string };
    product_title: string;
    available_qty: number;
    low_stock_threshold: number;
  }[];
}

export interface FinanceHealth {
  revenue?: Money;
  cost?: Money;
  operating_expenses?: Money;
  gross_profit?: Money;
  net_profit?: Money;
  loss?: Money;
  gross_margin_pct?: number | string;
  expense_to_revenue_pct?: number | string;
}

export interface StoreComparison {
  store_id: number;
  store_name: string;
  is_active: boolean;
  sales_count?: number;
  low_stock_count?: number;
  net_revenue?: Money;
}

/** The backend leaves out numbers that the user may not see. They can also be null. */
export interface InsightsOverview {
  capabilities?: InsightCapabilities;
  kpis?: { total_revenue?: Money; net_profit?: Money; completed_sales_count?: number };
  focus_cards?: FocusCard[];
  inventory_health?: InventoryHealth;
  finance_health?: FinanceHealth;
  store_comparison?: StoreComparison[];
  expenses?: unknown;
  computed_at?: string;
}

/** Sales made in the period, with their current status. */
export interface InsightsSales {
  summary?: {
    /** Only completed sales. The amounts also include open and partly returned ones. */
    sales_count?: number;
    /** Sales with returned items. */
    returns_count?: number;
    /** After refunds. */
    net_revenue?: Money;
    /** Before refunds. */
    gross_revenue?: Money;
    refunded_amount?: Money;
    average_order_value?: Money;
    total_cost?: Money;
    total_profit?: Money;
    profit_margin_percent?: number | string;
  };
  breakdowns?: {
    by_payment_method?: { method?: string; payments_count?: number; amount?: Money }[];
    by_employee?: { name?: string; sales_count?: number; revenue?: Money }[];
  };
  top_products?: { title?: string; units?: number; revenue?: Money }[];
}

export interface InsightsExpenses {
  summary: {
    /** Only approved expenses. */
    total: Money;
    count: number;
    average: Money;
    active_recurring_count: number;
    largest_expense?: { title: string; amount: Money; category_name: string; expense_date: string } | null;
  };
  by_category: { category_id: number; category_name: string; count: number; percentage: number; amount: Money }[];
  by_day?: { date: string; amount: Money }[];
}

export interface InsightsCustomers {
  summary?: {
    /** Customers who bought in the period. */
    active_customers_count?: number;
    /** Customers added in the period. */
    new_customers_count?: number;
    /** Active customers with more than one purchase. */
    returning_customers_count?: number;
    /** Customers without a purchase for a long time. */
    dormant_customers_count?: number;
    repeat_rate_percent?: number | string;
    purchase_frequency?: number | string;
  };
  top_customers?: {
    customer_id: number;
    name?: string;
    orders_count?: number;
    last_purchase?: string;
    total_spent?: Money;
  }[];
}

export interface InsightsEmployees {
  summary?: Record<string, unknown>;
  leaderboard?: {
    user_id: number;
    name?: string;
    transactions?: number;
    /** Without returned items. */
    units_sold?: number;
    returned_qty?: number;
    revenue?: Money;
    total_profit?: Money;
  }[];
}

export interface InsightsSuppliers {
  summary?: {
    purchase_orders_count?: number;
    open_purchase_orders?: number;
    completed_purchase_orders?: number;
    delayed_shipments_count?: number;
    average_delivery_days?: number | string;
    total_purchase_value?: Money;
    total_received_value?: Money;
  };
  top_suppliers?: {
    supplier_organization_id: number;
    supplier_name?: string;
    purchase_orders?: number;
    average_rating?: number | string;
    purchase_value?: Money;
  }[];
}
