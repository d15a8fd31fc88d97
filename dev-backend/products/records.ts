import type { Product, ProductDetails, ProductListItem } from '@/records/product';
import type { LowStockVariant, Variant, VariantDetails, VariantOnSale } from '@/records/variant';
import { grants, type Standing } from '../core/access';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import { refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';
import { batchesOf, inventoryOf, isLow, shelfOf } from '../inventory/stock';
import { categoryLabel } from '../stores/categories';
import { isUnused } from './add';
import type { ProductRow, VariantRow } from './rows';
import { shortTitle, variantTitle } from './titles';

/** A variant in one of the stores that stock it. */
export interface StockedVariant {
  store: number;
  product: ProductRow;
  variant: VariantRow;
}

/** All variants that these stores sell. */
export function stockedVariants(data: Data, stores: number[]): StockedVariant[] {
  return stores.flatMap((store) =>
    data.shelves.where('store', store).flatMap((shelf) => {
      const variant = data.variants.get(shelf.variant);
      const product = data.products.get(variant?.product);
      return variant && product && !variant.archived_at && !product.archived_at ? [{ store, product, variant }] : [];
    }),
  );
}

export const storesOfVariant = (variant: number, data: Data) =>
  data.shelves.where('variant', variant).map((shelf) => shelf.store);

/** The store that added a product, and the stores that stock one of its variants. */
export const storesOfProduct = ({ id, home }: ProductRow, data: Data) => [
  home,
  ...data.variants.where('product', id).flatMap((variant) => storesOfVariant(variant.id, data)),
];

/** A variant has one price in all stores, so only a manager of all its stores may set it. */
export const setsPrices = (data: Data, standing: Standing, variant: VariantRow) =>
  grants(standing, 'store.manage') &&
  storesOfVariant(variant.id, data).every((store) => standing.stores.includes(store));

/** Archiving and restoring affect all stores that sell the goods, so the user must work in all of them. */
export function requireAllStores({ data, standing }: Pick<MemberCall, 'data' | 'standing'>, stores: number[]): void {
  const other = data.stores.get(stores.find((store) => !standing.stores.includes(store)));
  if (other) throw refusal(403, `${other.name} sells this too. Ask somebody who also works there.`);
}

/** The products that a store added or stocks, newest first. */
export function productsOf(data: Data, store: number): ProductRow[] {
  const products = new Set(data.products.where('home', store).filter((product) => !product.archived_at));
  for (const { product } of stockedVariants(data, [store])) products.add(product);
  return [...products].sort((a, b) => (a.created_at < b.created_at ? 1 : -1));
}

export function variantsOf(data: Data, product: ProductRow): VariantRow[] {
  return data.variants
    .where('product', product.id)
    .filter((variant) => !variant.archived_at)
    .sort((a, b) => a.position - b.position);
}

export function productOf(data: Data, variant: VariantRow): ProductRow {
  const product = data.products.get(variant.product);
  if (!product) throw new Error(`Variant ${variant.id} has no product`);
  return product;
}

export function lowStock(data: Data, stores: number[]): StockedVariant[] {
  return stockedVariants(data, stores).filter(({ store, variant }) => isLow(inventoryOf(data, store, variant.id)));
}

export function lowStockRecord(data: Data, { store, product, variant }: StockedVariant): LowStockVariant {
  const { available_qty, quantity, low_stock_threshold } = inventoryOf(data, store, variant.id);
  return {
    product_id: product.id,
    variant_id: variant.id,
    product_title: product.title,
    variant_label: label(product, variant),
    available_qty,
    quantity,
    low_stock_threshold,
  };
}

function label(product: ProductRow, variant: VariantRow): string {
  return [product.title, shortTitle(product, variant)].filter(Boolean).join(' - ');
}

export function names(product: ProductRow, variant: VariantRow) {
  return {
    title: variantTitle(product, variant),
    short_title: shortTitle(product, variant) || product.title,
    label: label(product, variant),
  };
}

export function variantRecord(data: Data, { store, product, variant }: StockedVariant): Variant {
  const { position: _position, archived_at: _at, archive_reason: _reason, ...fields } = variant;
  const inventory = inventoryOf(data, store, variant.id);
  return {
    ...fields,
    ...names(product, variant),
    product_id: product.id,
    attributes: product.attributes,
    quantity: inventory.quantity,
    low_stock_count: inventory.low_stock_threshold,
    low_threshold: inventory.low_stock_threshold,
    inventory_stock: inventory,
    can_delete: isUnused(data, variant),
  };
}

export function variantDetails(data: Data, stocked: StockedVariant): VariantDetails {
  const { store, product, variant } = stocked;
  const record = variantRecord(data, stocked);
  const { available_qty, low_stock_threshold } = record.inventory_stock;
  const is_out_of_stock = available_qty <= 0;
  const is_low_stock = available_qty <= low_stock_threshold;
  return {
    ...record,
    category: categoryLabel(product.category),
    image: product.image,
    stock_status: is_out_of_stock ? 'Out of stock' : is_low_stock ? 'Low stock' : 'In stock',
    is_out_of_stock,
    is_low_stock,
    is_fixed_price: product.price_type === 'fixed',
    active_batches_count: batchesOf(data, store, variant.id).filter(({ stock }) => stock.free > 0).length,
    ...(product.use_price_calculator ? { price_calculator: product.price_calculator } : {}),
  };
}

export function variantOnSale(
  data: Data,
  { store, product, variant }: StockedVariant,
): VariantOnSale & { available_qty: number } {
  const inventory = inventoryOf(data, store, variant.id);
  return {
    id: variant.id,
    ...names(product, variant),
    product: product.id,
    product_id: product.id,
    product_title: product.title,
    image: product.image,
    condition: variant.condition,
    barcode: variant.barcode,
    price: variant.price,
    is_fixed_price: product.price_type === 'fixed',
    quantity: inventory.quantity,
    available_qty: inventory.available_qty,
    low_threshold: inventory.low_stock_threshold,
    inventory_stock: inventory,
  };
}

export function productRecord(product: ProductRow): Product {
  const { home: _home, created_at: _created, archived_at: _at, archive_reason: _reason, ...record } = product;
  return record;
}

/** The totals of a product in one store. */
function figures(data: Data, store: number, product: ProductRow, variants: VariantRow[]) {
  const inventory = variants.map((variant) => inventoryOf(data, store, variant.id));
  return {
    variants_count: variants.length,
    units_available: sum(inventory, ({ available_qty }) => available_qty),
    low_stock_variants: inventory.filter((row) => shelfOf(data, store, row.variant_id) && isLow(row)).length,
    can_delete: data.variants.where('product', product.id).every((variant) => isUnused(data, variant)),
  };
}

export function productListRecord(data: Data, store: number, product: ProductRow): ProductListItem {
  const variants = variantsOf(data, product);
  const prices = variants.map((variant) => variant.price.final);
  return {
    id: product.id,
    title: product.title,
    image: product.image,
    price_min: prices.length ? Math.min(...prices) : null,
    price_max: prices.length ? Math.max(...prices) : null,
    ...figures(data, store, product, variants),
  };
}

export function productDetails(data: Data, store: number, product: ProductRow): ProductDetails {
  const variants = variantsOf(data, product);
  return {
    ...productRecord(product),
    category_name: categoryLabel(product.category),
    variants: variants.map((variant) => variantRecord(data, { store, product, variant })),
    ...figures(data, store, product, variants),
  };
}
