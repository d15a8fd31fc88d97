import type { ProductAttribute } from './product';
import type { StoreSettings } from './store';

/** The stock of a variant in a store. */
export interface InventoryRow {
  variant_id: number;
  /** In the store, with the reserved units. */
  quantity: number;
  /** Free to sell. */
  available_qty: number;
  reserved_qty: number;
  /** Sold without being in stock. */
  backordered_qty: number;
  /** Written off, but they can return to stock. */
  damaged_qty: number;
  lost_qty: number;
  low_stock_threshold: number;
  backorder_allowed: boolean;
}

export interface VariantPrice {
  cost: number;
  /** The asking price, and the lowest price that the seller accepts. */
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

/** The properties of a variant, without its price and stock. */
export interface VariantTraits {
  title: string;
  condition: VariantCondition;
  barcode: string;
  /** The product's attributes. They decide which of the next fields are used. */
  attributes: ProductAttribute[];
  size: string;
  color: string;
  dimension: VariantDimension;
  weight: Measure;
  volume: Measure;
  group_quantity: Measure;
  packaged: Measure;
  /** The size or the unit if "custom" was chosen. */
  custom: Partial<Record<Exclude<ProductAttribute, 'color'>, string>>;
}

/** A variant of a product. */
export interface Variant extends VariantTraits {
  id: number;
  product: number;
  product_id: number;
  /** The title without the product's title. */
  short_title: string;
  label: string;
  price: VariantPrice;
  quantity: number;
  /** The threshold for low stock. Both fields have the same value. */
  low_stock_count: number;
  low_threshold: number;
  inventory_stock: InventoryRow;
  /** The variant was never used, so it can be deleted for good. */
  can_delete: boolean;
}

/** A variant with its stock in a store. */
export interface VariantDetails extends Variant {
  category: string;
  image: string | null;
  stock_status: string;
  is_out_of_stock: boolean;
  is_low_stock: boolean;
  is_fixed_price: boolean;
  active_batches_count: number;
  /** Only if the product has one. */
  price_calculator?: { initial?: number; final?: number };
}

/** A variant at the point of sale. */
export interface VariantOnSale {
  id: number;
  product: number;
  product_id: number;
  product_title: string;
  title: string;
  label: string;
  image: string | null;
  condition: VariantCondition;
  barcode: string;
  price: VariantPrice;
  /** Always sold at `price.final`. */
  is_fixed_price: boolean;
  quantity: number;
  low_threshold: number;
  inventory_stock: InventoryRow;
}

/** A variant in the long list that the till searches. */
export interface ListedVariant extends Pick<VariantOnSale, 'id' | 'title' | 'product_title' | 'label' | 'barcode'> {
  sku: string;
}

/** A variant with the rules of its store, for a sale. */
export interface VariantPosDetail extends VariantOnSale {
  store_settings: Partial<StoreSettings>;
}

/** The fields of a variant's form. A new variant has the id 0. */
export interface VariantDraft extends VariantTraits {
  id: number;
  product: number;
  price: VariantPrice;
  quantity: number;
  low_stock_count: number;
  low_threshold: number;
  batches: (BatchDraft | SavedBatch)[];
}

/** The fields of a stored batch that the form of its variant shows. */
export type SavedBatch = Pick<StockBatch, 'id' | 'batch_number' | 'quantity' | 'expiry_date'>;

/** A new batch: units that arrive together. */
export interface BatchDraft {
  batch_number: string;
  quantity: number;
  cost_price: number;
  reason_code: 'restocked' | 'purchase_received';
  /** Days: "2026-12-23". */
  mfg_date?: string;
  expiry_date?: string;
  supplier_name?: string;
  note: string;
}

/** A batch: units that arrived together, and how many of them are left. */
export interface StockBatch {
  id: number;
  batch_number: string;
  quantity: number;
  available_qty: number;
  issued_qty: number;
  restored_qty: number;
  expired_qty: number;
  is_expired: boolean;
  /** Null if the cost is unknown. It is not zero then. */
  cost_price: number | null;
  mfg_date: string | null;
  expiry_date: string | null;
  expired_at: string | null;
  created_at: string;
  source_type: StockSource | '';
  source_label: string;
  supplier_name: string;
  supplier_organization_name: string;
  purchase_order_reference: string;
  reference: string;
  received_by_name: string;
  received_at: string;
  note: string;
}

export type StockSource = 'opening_stock' | 'supply' | 'transfer' | 'return' | 'adjustment' | 'legacy_migration';

/** A change of a variant's stock in a store. */
export interface StockHistoryEvent {
  id: number;
  /** "sale_reserved", "damaged" or another value of the backend. */
  event_type: string;
  reason_code?: string | null;
  created_at: string;
  qty_delta_on_hand?: number | null;
  qty_delta_reserved?: number | null;
  qty_delta_damaged?: number | null;
  on_hand_after?: number | null;
  available_after?: number | null;
  reserved_after?: number | null;
  damaged_after?: number | null;
  note?: string | null;
}

export interface LowStockVariant {
  product_id: number;
  variant_id: number;
  product_title: string;
  variant_label?: string | null;
  /** Null if the variant is out of stock; missing if the number is unknown. */
  available_qty?: number | null;
  quantity?: number | null;
  low_stock_threshold?: number | null;
}

export interface ArchivedVariant {
  id: number;
  title?: string | null;
  label?: string | null;
  /** Both fields have the same value. */
  product?: number | null;
  product_id?: number | null;
  product_title?: string | null;
  archived_at?: string | null;
  archive_reason?: string | null;
}

export interface ArchivedVariantDetails extends ArchivedVariant {
  condition?: VariantCondition | null;
  barcode?: string | null;
  quantity?: number | null;
  low_stock_count?: number | null;
  low_threshold?: number | null;
  price?: Partial<VariantPrice> | null;
}
