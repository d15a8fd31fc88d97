import type { PriceType, ProductAttribute } from '@/records/product';
import type { VariantPrice, VariantTraits } from '@/records/variant';
import type { Collection } from '../core/collection';

export const attributes = ['size', 'color', 'dimension', 'weight', 'volume', 'group_quantity', 'packaged'] as const;

export interface ProductRow {
  id: number;
  /** The store that added the product. Other stores may stock it, too. */
  home: number;
  title: string;
  category: string;
  image: string | null;
  price_type: PriceType;
  has_expiry: boolean;
  has_barcode: boolean;
  warranty_days: number;
  use_price_calculator: boolean;
  price_calculator: { initial: number; final: number };
  attributes: ProductAttribute[];
  created_at: string;
  archived_at: string | null;
  archive_reason: string;
}

/** The title is made of the product's title and the variant's attributes. */
export interface VariantRow extends Omit<VariantTraits, 'title' | 'attributes'> {
  id: number;
  product: number;
  sku: string;
  price: VariantPrice;
  /** Its place among the product's variants. */
  position: number;
  archived_at: string | null;
  archive_reason: string;
}

declare module '../core/data' {
  interface Collections {
    products: Collection<ProductRow>;
    variants: Collection<VariantRow>;
  }
  interface PathRowsInStore {
    product: ProductRow;
    variant: VariantRow;
  }
}
