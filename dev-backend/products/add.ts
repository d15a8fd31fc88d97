import type { VariantPrice } from '@/records/variant';
import type { Data } from '../core/data';
import { invalid, refusal } from '../core/refusal';
import type { ProductRow, VariantRow } from './rows';
import { hasEqualAttributes, type Traits, variantTitle } from './titles';

const emptyMeasure = { value: 0, unit: '' };

/** The values of a new variant. */
export const newVariant: Omit<VariantRow, 'id' | 'product' | 'position'> = {
  condition: 'new',
  barcode: '',
  sku: '',
  size: '',
  color: '',
  dimension: { length: 0, width: 0, height: 0, unit: '' },
  weight: emptyMeasure,
  volume: emptyMeasure,
  group_quantity: emptyMeasure,
  packaged: emptyMeasure,
  custom: {},
  price: { cost: 0, initial: 0, final: 0 },
  archived_at: null,
  archive_reason: '',
};

/** A Nigerian barcode that scanners accept: the last digit proves the others. */
export function barcodeOf(id: number): string {
  const digits = `615${String(id).padStart(9, '0')}`;
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0);
  return `${digits}${(10 - (sum % 10)) % 10}`;
}

/** Adds a variant as the last one of its product. */
export function addVariant(data: Data, product: ProductRow, values: Partial<VariantRow>): VariantRow {
  const position = data.variants.where('product', product.id).length;
  const { id: _, ...kept } = values;
  const variant = data.variants.insert({ ...newVariant, ...kept, product: product.id, position });
  if (!variant.sku) variant.sku = `${product.title.slice(0, 3).toUpperCase()}-${product.id}-${variant.id}`;
  return variant;
}

/** Says what is wrong with these prices, if anything. */
export function priceFault(
  { price_type }: Pick<ProductRow, 'price_type'>,
  { cost, initial, final }: VariantPrice,
): string | undefined {
  if (final < cost) return 'Final price cannot be less than cost price.';
  if ((price_type === 'variable' || initial) && initial < final)
    return 'Initial price cannot be less than final price.';
}

/** A copy that has no stock and no barcode yet. */
export function copyVariant(data: Data, product: ProductRow, variant: VariantRow, changes: Partial<VariantRow> = {}) {
  return addVariant(data, product, { ...structuredClone(variant), barcode: '', sku: '', ...changes });
}

/** A barcode is unique within a store. Other stores may use it for a product of their own. */
export function requireFreeBarcode(data: Data, { home }: ProductRow, barcode: string, except?: VariantRow): void {
  const taken = data.variants.find(
    (variant) => variant.barcode === barcode && variant !== except && data.products.get(variant.product)?.home === home,
  );
  if (barcode && taken) throw invalid({ barcode: 'Another variant has this barcode.' });
}

/**
 * Refuses attributes that another variant of the product has. An edit that keeps the attributes of `changed` passes,
 * since a fresh copy still equals its original.
 */
export function requireUniqueVariant(data: Data, product: ProductRow, wanted: Traits, changed?: VariantRow) {
  const equals = data.variants.where('product', product.id).filter((row) => hasEqualAttributes(product, row, wanted));
  const existing = equals.find((row) => !row.archived_at) ?? equals[0];
  if (!existing || equals.some((row) => row === changed)) return;
  const place = existing.archived_at ? 'in the archives. Restore it there' : 'in the store already';
  throw invalid({ [product.attributes[0] ?? 'condition']: `${variantTitle(product, existing)} is ${place}.` });
}

/** True for a variant with no stock movement but its opening stock, and no order or import by another business. */
export function isUnused(data: Data, { id }: VariantRow): boolean {
  const isTraded = data.catalogItems
    .where('variant', id)
    .some(
      (item) =>
        data.purchaseOrderLines.where('catalogItem', item.id).length ||
        data.catalogImports.where('catalogItem', item.id).length,
    );
  return !isTraded && data.movements.where('variant', id).every(({ reason_code }) => reason_code === 'opening_stock');
}

export function removeForGood(data: Data, variants: readonly VariantRow[]): void {
  if (!variants.every((variant) => isUnused(data, variant))) {
    throw refusal(400, 'This has been sold, ordered or counted before, so it can only be archived.');
  }
  const ids = new Set(variants.map((variant) => variant.id));
  for (const rows of [data.movements, data.batches, data.shelves, data.catalogItems, data.catalogImports]) {
    rows.removeWhere((row: { variant: number }) => ids.has(row.variant));
  }
  data.variants.removeWhere((row) => ids.has(row.id));
}
