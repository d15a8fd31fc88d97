import type { VariantOnSale } from '@/records/variant';

export const isOutOfStock = ({ inventory_stock }: VariantOnSale) => inventory_stock.available_qty <= 0;

/** Also true if the variant is out of stock. */
export const isLowStock = ({ inventory_stock, low_threshold }: VariantOnSale) =>
  inventory_stock.available_qty <= low_threshold;

/** The chips above the till's list, with the variants that each one shows. */
export const STOCK_FILTERS = [
  { value: 'all', label: 'All stock', shows: () => true },
  { value: 'active', label: 'Active stock', shows: (variant) => !isOutOfStock(variant) && !isLowStock(variant) },
  { value: 'low', label: 'Low stock', shows: isLowStock },
  { value: 'out-of-stock', label: 'Out of stock', shows: isOutOfStock },
] as const satisfies { value: string; label: string; shows: (variant: VariantOnSale) => boolean }[];

export type StockFilter = (typeof STOCK_FILTERS)[number]['value'];

/** The warning beside the stock of a variant, if there is one. */
export function stockMark(variant: VariantOnSale) {
  if (isOutOfStock(variant)) return { text: 'Out of Stock', color: 'error' } as const;
  return isLowStock(variant) ? ({ text: 'Low Stock', color: 'warning' } as const) : null;
}
