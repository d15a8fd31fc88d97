import type { PriceType } from '@/records/product';
import type { InventoryRow, Measure, VariantCondition, VariantDimension, VariantPrice } from '@/records/variant';
import type { Collection } from '../core/collection';

export interface ProductRow {
  id: number;
  store: number;
  title: string;
  category: string;
  image: string | null;
  price_type: PriceType;
  has_expiry: boolean;
  has_barcode: boolean;
  warranty_days: number;
  use_price_calculator: boolean;
  price_calculator: { initial: number; final: number };
  attributes: string[];
  created_at: string;
  archived_at: string | null;
  archive_reason: string;
}

export interface VariantRow {
  id: number;
  product: number;
  title: string;
  condition: VariantCondition;
  barcode: string;
  sku: string;
  size: string;
  color: string;
  dimension: VariantDimension;
  weight: Measure;
  volume: Measure;
  group_quantity: Measure;
  packaged: Measure;
  custom: Record<string, unknown>;
  price: VariantPrice;
  /** Its place among the product's variants. */
  position: number;
  archived_at: string | null;
  archive_reason: string;
}

/** A variant's stock in one store; what is free to sell follows from the counters. */
export interface StockRow extends Omit<InventoryRow, 'variant_id' | 'available_qty'> {
  id: number;
  store: number;
  variant: number;
}

declare module '../core/data' {
  interface Collections {
    products: Collection<ProductRow>;
    variants: Collection<VariantRow>;
    stock: Collection<StockRow>;
  }
  interface PathRows {
    variant: VariantRow;
  }
}
