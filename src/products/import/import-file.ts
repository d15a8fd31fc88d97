import type { PickedDocument } from '@/device/document-picker';
import type { UploadFile } from '@/records/upload';

/** Imports products with their variants into a store, or variants into one product. */
export type ImportMode = 'products_and_variants' | 'variants_only';

export const IMPORT_FILE_TYPES = [
  'text/csv',
  // Many Android phones give this type to CSV files.
  'text/comma-separated-values',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
];

const VARIANT_TEMPLATE_HEADERS = [
  'variant_size',
  'variant_color',
  'dimension_length',
  'dimension_width',
  'dimension_height',
  'dimension_unit',
  'weight_value',
  'weight_unit',
  'volume_value',
  'volume_unit',
  'group_quantity_value',
  'group_quantity_unit',
  'packaged_value',
  'packaged_unit',
  'price_cost',
  'price_initial',
  'price_final',
  'quantity',
  'low_stock_count',
  'custom_size',
  'custom_dimension',
  'custom_weight',
  'custom_volume',
  'custom_group_quantity',
  'custom_packaged',
];

const PRODUCT_AND_VARIANT_TEMPLATE_HEADERS = [
  'product_id',
  'product_title',
  'category_id',
  'category_name',
  'attributes',
  'price_type',
  ...VARIANT_TEMPLATE_HEADERS,
];

/** The mode in the address, else the one that fits the product id. */
export function resolveInitialMode(mode: unknown, productId: number): ImportMode {
  if (mode === 'variants_only' || mode === 'products_and_variants') return mode;
  return productId > 0 ? 'variants_only' : 'products_and_variants';
}

export const isSupportedFileName = (name = '') => /\.(csv|xlsx)$/i.test(name);

export const toImportFileInput = (picked: PickedDocument): UploadFile => ({
  ...picked,
  name: picked.name || `import-${Date.now()}.csv`,
  type: picked.type || 'text/csv',
});

/** The backend's template, or the app's own list of columns until it has loaded. */
export function resolveTemplatePreview(mode: ImportMode, template: string | undefined): string {
  const headers = mode === 'variants_only' ? VARIANT_TEMPLATE_HEADERS : PRODUCT_AND_VARIANT_TEMPLATE_HEADERS;
  return template || headers.join(',');
}
