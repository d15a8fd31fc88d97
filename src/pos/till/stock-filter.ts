import type { VariantOnSale } from '@/records/variant';

export const isLowStock = (quantity: number, threshold: number) => quantity <= threshold;

const stockOf = ({ inventory_stock }: VariantOnSale) => inventory_stock.available_qty;
const isLow = (variant: VariantOnSale) => isLowStock(stockOf(variant), variant.low_threshold);

/** The chips above the till's list, with the variants that each one shows. */
export const STOCK_FILTERS = [
  { value: 'all', label: 'All stock', shows: () => true },
  { value: 'active', label: 'Active stock', shows: (variant) => stockOf(variant) > 0 && !isLow(variant) },
  { value: 'low', label: 'Low stock', shows: isLow },
  { value: 'out-of-stock', label: 'Out of stock', shows: (variant) => stockOf(variant) <= 0 },
] as const satisfies { value: string; label: string; shows: (variant: VariantOnSale) => boolean }[];

export type StockFilter = (typeof STOCK_FILTERS)[number]['value'];

/** The warning beside the stock of a variant, if there is one. */
export function stockMark(variant: VariantOnSale) {
  if (stockOf(variant) <= 0) return { text: 'Out of Stock', color: 'error' } as const;
  return isLow(variant) ? ({ text: 'Low Stock', color: 'warning' } as const) : null;
}
