import type { ProductListItem } from '@/records/product';
import type { InventoryRow, VariantOnSale } from '@/records/variant';
import type { Data } from '../core/data';
import type { ProductRow, StockRow, VariantRow } from './rows';

export function available({ quantity, reserved_qty }: Pick<StockRow, 'quantity' | 'reserved_qty'>): number {
  return Math.max(0, quantity - reserved_qty);
}

export function isLow(stock: StockRow): boolean {
  return available(stock) <= stock.low_stock_threshold;
}

export function stockOf(data: Data, store: number, variant: number): StockRow | undefined {
  return data.stock.find((row) => row.store === store && row.variant === variant);
}

export function inventoryRecord({ id: _id, store: _store, variant, ...stock }: StockRow): InventoryRow {
  return { ...stock, variant_id: variant, available_qty: available(stock) };
}

/** The products that a store has on its shelves, newest first. */
export function productsOf(data: Data, store: number): ProductRow[] {
  return data.products
    .filter((row) => row.store === store && !row.archived_at)
    .sort((a, b) => b.created_at.localeCompare(a.created_at));
}

export function variantsOf(data: Data, product: number): VariantRow[] {
  return data.variants
    .filter((row) => row.product === product && !row.archived_at)
    .sort((a, b) => a.position - b.position);
}

export interface StockedVariant {
  product: ProductRow;
  variant: VariantRow;
  stock: StockRow;
}

/** Every variant that a store can sell, with its stock there. */
export function stockedVariants(data: Data, stores: number[]): StockedVariant[] {
  const wanted = new Set(stores);
  return data.stock
    .filter((row) => wanted.has(row.store))
    .flatMap((stock) => {
      const variant = data.variants.get(stock.variant);
      const product = data.products.get(variant?.product);
      return variant && product && !variant.archived_at && !product.archived_at ? [{ product, variant, stock }] : [];
    });
}

export function variantRecord({ product, variant, stock }: StockedVariant): VariantOnSale {
  const label = variant.title || product.title;
  return {
    id: variant.id,
    product: product.id,
    product_id: product.id,
    product_title: product.title,
    title: variant.title ? `${product.title} ${variant.title}` : product.title,
    short_title: label,
    label,
    image: product.image,
    condition: variant.condition,
    barcode: variant.barcode,
    sku: variant.sku,
    price: variant.price,
    is_fixed_price: product.price_type === 'fixed',
    quantity: stock.quantity,
    available_qty: available(stock),
    low_threshold: stock.low_stock_threshold,
    inventory_stock: inventoryRecord(stock),
  };
}

export function productListRecord(data: Data, product: ProductRow): ProductListItem {
  const variants = variantsOf(data, product.id);
  const stock = variants.flatMap((variant) => stockOf(data, product.store, variant.id) ?? []);
  const prices = variants.map((variant) => variant.price.final);
  const sold = new Set(variants.map((variant) => variant.id));
  return {
    id: product.id,
    title: product.title,
    image: product.image,
    variants_count: variants.length,
    units_available: stock.reduce((total, row) => total + available(row), 0),
    price_min: prices.length ? Math.min(...prices) : null,
    price_max: prices.length ? Math.max(...prices) : null,
    low_stock_variants: stock.filter(isLow).length,
    can_delete: !data.sales.find((sale) => sale.items.some((item) => sold.has(item.variant))),
  };
}
