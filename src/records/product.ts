import type { MediaValue } from './upload';
import type { Variant } from './variant';

export type PriceType = 'fixed' | 'variable';

/** What tells the variants of a product apart. */
export type ProductAttribute = 'size' | 'color' | 'dimension' | 'weight' | 'volume' | 'group_quantity' | 'packaged';

/** A product with everything that its form edits. */
export interface Product {
  id: number;
  store: number;
  title: string;
  /** The value of one of the store's categories. */
  category: string;
  image: string | null;
  price_type: PriceType;
  has_expiry: boolean;
  has_barcode: boolean;
  /** 0: none. */
  warranty_days: number;
  use_price_calculator: boolean;
  /** By what the cost of a variant is multiplied. */
  price_calculator: { initial: number; final: number };
  attributes: ProductAttribute[];
}

/** A product in the list of its store. */
export interface ProductListItem {
  id: number;
  title: string;
  image: string | null;
  variants_count: number;
  units_available: number;
  /** None: no variant yet. */
  price_min: number | null;
  price_max: number | null;
  low_stock_variants: number;
  /** Nothing was ever done with it, so it may be deleted for good. */
  can_delete: boolean;
}

/** A product with its variants and figures. */
export interface ProductDetails extends Product {
  category_name: string;
  variants: Variant[];
  variants_count: number;
  units_available: number;
  low_stock_variants: number;
  can_delete: boolean;
}

/** What a save of a product sends. Without an id it is a new one; an image is a newly picked file. */
export type ProductDraft = Partial<Omit<Product, 'image'> & { image: MediaValue }>;

export interface ArchivedProduct {
  id: number;
  title: string;
  variants_count?: number | null;
  /** The same, where a list has no `variants_count`. */
  total_variants?: number | null;
  archived_at?: string | null;
  archive_reason?: string | null;
}

export interface ArchivedProductDetails
  extends ArchivedProduct,
    Pick<Product, 'store' | 'price_type' | 'has_barcode' | 'has_expiry'> {
  store_name?: string | null;
  category?: string | null;
  category_name?: string | null;
  attributes?: ProductAttribute[] | null;
  /** With the quantities that they had. */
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
