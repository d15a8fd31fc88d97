import { toAmount } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import type { ProductListItem } from '@/records/product';

type Bound = number | string | null | undefined;

/** "₦1,500 – ₦2,000", or null without a price. */
export function formatPriceSpan(min: Bound, max: Bound, format: (amount: number) => string): string | null {
  const low = toAmount(min) ?? toAmount(max);
  const high = toAmount(max) ?? low;
  if (low === null || high === null) return null;
  return low === high ? format(low) : `${format(low)} – ${format(high)}`;
}

/** The number of variants and units, and the prices below. */
export function productSummary(product: ProductListItem, format: (amount: number) => string): string {
  const { variants_count, units_available, price_min, price_max } = product;
  const amounts = `${counted(variants_count, 'variant')} · ${counted(units_available, 'unit')}`;
  const price = formatPriceSpan(price_min, price_max, format);
  return price ? `${amounts}\n${price}` : amounts;
}
