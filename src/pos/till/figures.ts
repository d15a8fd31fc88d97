import { roundMoney } from '@/core/formats/money';
import type { ListedVariant, VariantOnSale } from '@/records/variant';

type Figure = number | string | null | undefined;

/** Without a threshold, stock is low once it is gone. */
export const isLowStock = (quantity: Figure, threshold: Figure): boolean =>
  Number(quantity ?? 0) <= Number(threshold ?? 0);

/** Whether the list says what the variant costs, and how many there are. */
export const hasFigures = (variant: ListedVariant): variant is VariantOnSale =>
  Boolean(variant.price && variant.inventory_stock);

/** What a line of a cart comes to. */
export const lineTotal = (price: Figure, quantity: Figure): number =>
  roundMoney((Number(price) || 0) * (Number(quantity) || 0));

/** A line of a cart or of a sale, with another price for one: that of the list, or one that was agreed on. */
export const withPrice = <Line extends { quantity: number; price: number; total_price: number }>(
  line: Line,
  price: number,
  is_listed = false,
): Line => ({ ...line, price, total_price: lineTotal(price, line.quantity), is_listed });
