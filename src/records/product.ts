import type { MediaValue } from './upload';
import type { Variant } from './variant';

export interface Product {
  id: number;
  store?: number;
  title: string;
  category?: string;
  category_name?: string;
  image?: MediaValue | null;
  price_type?: 'fixed' | 'variable';
  has_expiry?: boolean;
  has_barcode?: boolean;
  warranty_days?: number;
  use_price_calculator?: boolean;
  price_calculator?: { initial: number; final: number };
  attributes?: string[];
  variants?: Variant[];
  variants_count?: number;
  units_available?: number | string;
  price_min?: number | string | null;
  price_max?: number | string | null;
  low_stock_variants?: number;
  can_delete?: boolean;
}
