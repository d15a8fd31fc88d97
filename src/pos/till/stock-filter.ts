import type { VariantOnSale } from '@/records/variant';
import { isLowStock } from './figures';

const stockOf = ({ inventory_stock }: VariantOnSale) => inventory_stock.available_qty;
/** A row without an inventory record tells its stock by itself. */
const knownStockOf = (variant: VariantOnSale) => stockOf(variant) || variant.available_qty || 0;
const isLow = (variant: VariantOnSale) => isLowStock(knownStockOf(variant), variant.low_threshold);

/** What the till can show of the store's variants. */
export const STOCK_FILTERS = [
  { value: 'all', label: 'All stock', shows: () => true },
  { value: 'active', label: 'Active stock', shows: (variant) => knownStockOf(variant) > 0 && !isLow(variant) },
  { value: 'low', label: 'Low stock', shows: isLow },
  { value: 'out-of-stock', label: 'Out of stock', shows: (variant) => stockOf(variant) <= 0 },
] as const satisfies { value: string; label: string; shows: (variant: VariantOnSale) => boolean }[];

export type StockFilter = (typeof STOCK_FILTERS)[number]['value'];

/** What a card says beside the stock, if anything. */
export function stockMark(variant: VariantOnSale) {
  if (stockOf(variant) <= 0) return { text: 'Out of Stock', color: 'error' } as const;
  return isLow(variant) ? ({ text: 'Low Stock', color: 'warning' } as const) : null;
}
