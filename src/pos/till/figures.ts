import { roundMoney } from '@/core/formats/money';

type Figure = number | string | null | undefined;

/** An absent threshold counts as 0. */
export const isLowStock = (quantity: Figure, threshold: Figure): boolean =>
  Number(quantity ?? 0) <= Number(threshold ?? 0);

export const lineTotal = (price: Figure, quantity: Figure): number =>
  roundMoney((Number(price) || 0) * (Number(quantity) || 0));

/** A line of a cart or of a sale with another price for each unit. */
export const withPrice = <Line extends { quantity: number; price: number; total_price: number }>(
  line: Line,
  price: number,
): Line => ({ ...line, price, total_price: lineTotal(price, line.quantity) });
