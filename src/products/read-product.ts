import { toAmount } from '@/core/formats/money';
import { fillGaps, type Reply } from '@/core/requests/fill-gaps';
import type { Product, ProductDetails, ProductListItem } from '@/records/product';
import type { InventoryRow, Variant, VariantDetails, VariantOnSale } from '@/records/variant';

const noInventory: InventoryRow = {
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

const noMeasure = { value: 0, unit: '' };

/** The fields of a variant both on its own page and at the till. */
const noVariantInStore = {
  id: 0,
  product: 0,
  product_id: 0,
  title: '',
  short_title: '',
  label: '',
  condition: 'new' as const,
  barcode: '',
  sku: '',
  price: { cost: 0, initial: 0, final: 0 },
  quantity: 0,
  low_threshold: 0,
  inventory_stock: noInventory,
};

const noVariant: Variant = {
  ...noVariantInStore,
  attributes: [],
  size: '',
  color: '',
  dimension: { length: 0, width: 0, height: 0, unit: '' },
  weight: noMeasure,
  volume: noMeasure,
  group_quantity: noMeasure,
  packaged: noMeasure,
  custom: {},
  low_stock_count: 0,
  can_delete: false,
};

const noDetails: VariantDetails = {
  ...noVariant,
  product_title: '',
  category: '',
  image: null,
  stock_status: '',
  is_out_of_stock: false,
  is_low_stock: false,
  is_fixed_price: false,
  active_batches_count: 0,
};

const noVariantOnSale: VariantOnSale = {
  ...noVariantInStore,
  product_title: '',
  image: null,
  is_fixed_price: false,
  available_qty: 0,
};

const noProduct: Product = {
  id: 0,
  store: 0,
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

const noFigures = { variants_count: 0, units_available: 0, low_stock_variants: 0, can_delete: false };

export const readInventory = (reply: Reply<InventoryRow> | undefined) => fillGaps(noInventory, reply);

type WithStock = Pick<Variant, 'product' | 'product_id' | 'price' | 'low_threshold' | 'inventory_stock'>;

/** The owning product and the low-stock threshold have two names each, and a reply may know only one of them. */
function complete<V extends WithStock>(variant: V): V {
  const product = variant.product_id || variant.product;
  return {
    ...variant,
    product,
    product_id: product,
    price: fillGaps(noVariant.price, variant.price),
    inventory_stock: fillGaps({ ...noInventory, low_stock_threshold: variant.low_threshold }, variant.inventory_stock),
  };
}

export const readVariant = (reply: Reply<Variant> | undefined) => complete(fillGaps(noVariant, reply));
export const readVariantDetails = (reply: Reply<VariantDetails> | undefined) => complete(fillGaps(noDetails, reply));
export const readVariantOnSale = (reply: Reply<VariantOnSale> | undefined) =>
  complete(fillGaps(noVariantOnSale, reply));

const noListItem: ProductListItem = {
  ...noFigures,
  id: 0,
  title: '',
  image: null,
  price_min: null,
  price_max: null,
};

export function readProductListItem(reply: Reply<ProductListItem> | undefined): ProductListItem {
  const item = fillGaps(noListItem, reply);
  return { ...item, price_min: toAmount(item.price_min), price_max: toAmount(item.price_max) };
}

export const readProduct = (reply: Reply<Product> | undefined) => fillGaps(noProduct, reply);

export function readProductDetails(reply: Reply<ProductDetails> | undefined): ProductDetails {
  const product = fillGaps({ ...noProduct, ...noFigures, category_name: '', variants: [] as Variant[] }, reply);
  const variants = product.variants.map(readVariant);
  return { ...product, variants, variants_count: reply?.variants ? variants.length : product.variants_count };
}
