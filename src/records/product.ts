import type { MediaValue } from './upload';
import type { Variant } from './variant';

export type PriceType = 'fixed' | 'variable';

/** The attributes in which the variants of a product differ. */
export type ProductAttribute = 'size' | 'color' | 'dimension' | 'weight' | 'volume' | 'group_quantity' | 'packaged';

/** A product with all fields of its form. */
export interface Product {
  id: number;
  title: string;
  /** The id of a category of the store. */
  category: string;
  image: string | null;
  price_type: PriceType;
  has_expiry: boolean;
  has_barcode: boolean;
  /** 0 if there is none. */
  warranty_days: number;
  use_price_calculator: boolean;
  /** The factor between the cost and the price of a variant. */
  price_calculator: { initial: number; final: number };
  attributes: ProductAttribute[];
}

/** A product in a store's list. */
export interface ProductListItem {
  id: number;
  title: string;
  image: string | null;
  variants_count: number;
  units_available: number;
  /** Missing if the product has no variants. */
  price_min: number | null;
  price_max: number | null;
  low_stock_variants: number;
  /** The product was never used, so it can be deleted for good. */
  can_delete: boolean;
}

/** A product with its variants and numbers. */
export interface ProductDetails extends Product {
  category_name: string;
  variants: Variant[];
  variants_count: number;
  units_available: number;
  low_stock_variants: number;
  can_delete: boolean;
}

/** The fields of a save. A new product has no id, and `image` is a new file. */
export type ProductDraft = Partial<Omit<Product, 'image'> & { store: number; image: MediaValue }>;

export interface ArchivedProduct {
  id: number;
  title?: string | null;
  variants_count?: number | null;
  /** The number of variants in lists without `variants_count`. */
  total_variants?: number | null;
  archived_at?: string | null;
  archive_reason?: string | null;
}

export interface ArchivedProductDetails extends ArchivedProduct {
  store?: number | null;
  store_name?: string | null;
  category?: string | null;
  category_name?: string | null;
  price_type?: PriceType | null;
  has_barcode?: boolean | null;
  has_expiry?: boolean | null;
  attributes?: ProductAttribute[] | null;
  /** The deleted variants with their quantities. */
  variants?: { id: number; label?: string | null; title?: string | null; quantity?: number | null }[] | null;
}

export interface ProductImportResult {
  processed_rows: number;
  succeeded_rows: number;
  failed_rows: number;
  skipped_rows: number;
  created_products: number;
  updated_products: number;
  created_variants: number;
  updated_variants: number;
  errors: { row_index: number; message: string }[];
}
