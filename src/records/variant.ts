/** The stock counters of one variant in one store. */
export interface InventoryRow {
  variant_id: number;
  quantity: number;
  available_qty: number;
  reserved_qty: number;
  backordered_qty: number;
  damaged_qty: number;
  lost_qty: number;
  low_stock_threshold: number;
  backorder_allowed: boolean;
}

export interface VariantPrice {
  cost: number;
  initial: number;
  final: number;
}

export interface Measure {
  value: number | string;
  unit: string;
}

export interface VariantDimension {
  length: number | string;
  width: number | string;
  height: number | string;
  unit: string;
}

export type VariantCondition = 'new' | 'used';

/** One sellable form of a product. */
export interface Variant {
  id: number;
  product?: number;
  product_id?: number;
  product_title?: string;
  title?: string;
  short_title?: string;
  label?: string;
  image?: string | null;
  condition?: VariantCondition;
  barcode?: string;
  sku?: string;
  attributes?: string[];
  size?: string;
  color?: string;
  dimension?: VariantDimension;
  weight?: Measure;
  volume?: Measure;
  group_quantity?: Measure;
  packaged?: Measure;
  custom?: Partial<Record<'size' | 'dimension' | 'weight' | 'volume' | 'group_quantity' | 'packaged', unknown>>;
  quantity?: number;
  available_qty?: number;
  low_stock_count?: number;
  low_threshold?: number;
  price?: VariantPrice;
  is_fixed_price?: boolean;
  inventory_stock?: InventoryRow;
  can_delete?: boolean;
}
