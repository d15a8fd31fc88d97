import { toAmount } from '@/core/formats/money';
import { fillGaps, type Reply } from '@/core/requests/fill-gaps';
import type { Product, ProductDetails, ProductListItem } from '@/records/product';
import type { InventoryRow, Variant, VariantDetails, VariantOnSale } from '@/records/variant';

const inventoryDefaults: InventoryRow = {
  variant_id: 0,
  quantity: 0,
  available_qty: 0,
  reserved_qty: 0,
  backordered_qty: 0,
  damaged_qty: 0,
  lost_qty: 0,
  low_stock_threshold: 0,
  backorder_allowed: false,
};

const emptyMeasure = { value: 0, unit: '' };

/** The fields of a variant both on its own page and at the till. */
const variantInStoreDefaults = {
  id: 0,
  product: 0,
  product_id: 0,
  title: '',
  label: '',
  condition: 'new' as const,
  barcode: '',
  price: { cost: 0, initial: 0, final: 0 },
  quantity: 0,
  low_threshold: 0,
  inventory_stock: inventoryDefaults,
};

const variantDefaults: Variant = {
  ...variantInStoreDefaults,
  short_title: '',
  attributes: [],
  size: '',
  color: '',
  dimension: { length: 0, width: 0, height: 0, unit: '' },
  weight: emptyMeasure,
  volume: emptyMeasure,
  group_quantity: emptyMeasure,
  packaged: emptyMeasure,
  custom: {},
  low_stock_count: 0,
  can_delete: false,
};

const detailsDefaults: VariantDetails = {
  ...variantDefaults,
  category: '',
  image: null,
  stock_status: '',
  is_out_of_stock: false,
  is_low_stock: false,
  is_fixed_price: false,
  active_batches_count: 0,
};

const variantOnSaleDefaults: VariantOnSale = {
  ...variantInStoreDefaults,
  product_title: '',
  image: null,
  is_fixed_price: false,
};

const productDefaults: Product = {
  id: 0,
  title: '',
  category: '',
  image: null,
  price_type: 'variable',
  has_expiry: false,
  has_barcode: false,
  warranty_days: 0,
  use_price_calculator: false,
  price_calculator: { initial: 0, final: 0 },
  attributes: [],
};

const figureDefaults = { variants_count: 0, units_available: 0, low_stock_variants: 0, can_delete: false };

export const readInventory = (reply: Reply<InventoryRow> | undefined) => fillGaps(inventoryDefaults, reply);

type AnyVariant = Pick<Variant, 'product' | 'product_id' | 'price' | 'low_threshold' | 'inventory_stock'> &
  Partial<Pick<Variant, 'low_stock_count'>>;
type StockReply = Reply<{ available_qty: number; inventory_stock: InventoryRow }> | undefined;

/**
 * Gives every variant one form. In replies the product and the low-stock threshold have two names, of which one may be
 * missing, and a scanned variant has no `inventory_stock`: its free units stand in `available_qty`.
 */
function complete<V extends AnyVariant>(variant: V, reply: StockReply): V {
  const product = variant.product_id || variant.product;
  const available_qty = Number(reply?.available_qty) || 0;
  const low_stock_threshold = variant.low_threshold || variant.low_stock_count || 0;
  return {
    ...variant,
    product,
    product_id: product,
    price: fillGaps(variantDefaults.price, variant.price),
    inventory_stock: fillGaps({ ...inventoryDefaults, available_qty, low_stock_threshold }, reply?.inventory_stock),
  };
}

export const readVariant = (reply: Reply<Variant> | undefined) => complete(fillGaps(variantDefaults, reply), reply);
export const readVariantDetails = (reply: Reply<VariantDetails> | undefined) =>
  complete(fillGaps(detailsDefaults, reply), reply);
export const readVariantOnSale = (reply: Reply<VariantOnSale> | undefined) =>
  complete(fillGaps(variantOnSaleDefaults, reply), reply);

const listItemDefaults: ProductListItem = {
  ...figureDefaults,
  id: 0,
  title: '',
  image: null,
  price_min: null,
  price_max: null,
};

export function readProductListItem(reply: Reply<ProductListItem> | undefined): ProductListItem {
  const item = fillGaps(listItemDefaults, reply);
  return { ...item, price_min: toAmount(item.price_min), price_max: toAmount(item.price_max) };
}

export const readProduct = (reply: Reply<Product> | undefined) => fillGaps(productDefaults, reply);

export function readProductDetails(reply: Reply<ProductDetails> | undefined): ProductDetails {
  const product = fillGaps(
    { ...productDefaults, ...figureDefaults, category_name: '', variants: [] as Variant[] },
    reply,
  );
  const variants = product.variants.map(readVariant);
  return { ...product, variants, variants_count: reply?.variants ? variants.length : product.variants_count };
}
