import { roundMoney } from '@/core/formats/money';
import type { CartLine } from '@/records/cart';

export const lineTotal = (price: number, quantity: number) => roundMoney((price || 0) * quantity);

/** A line of a cart or of a sale with another price for each unit. */
export const withPrice = <Line extends { quantity: number; price: number; total_price: number }>(
  line: Line,
  price: number,
): Line => ({ ...line, price, total_price: lineTotal(price, line.quantity) });

/** Units that the store has to restock: taken from earlier customers, or back-ordered for this one. */
export const owedUnits = ({ qty_from_reserved, backordered_qty }: CartLine) =>
  (qty_from_reserved || 0) + (backordered_qty || 0);

export const maxUnits = (line: CartLine) => (line.stock_available_qty || 0) + owedUnits(line);

/** The line with another quantity: free units first, then reserved ones, then those that are owed. */
export function withUnits(line: CartLine, wanted: number): CartLine {
  const quantity = Math.max(1, Math.min(Math.floor(wanted) || 1, maxUnits(line)));
  const fromStock = Math.min(quantity, line.stock_available_qty || 0);
  const qty_from_reserved = Math.min(quantity - fromStock, line.qty_from_reserved || 0);
  const available_qty = fromStock + qty_from_reserved;
  const backordered_qty = Math.min(quantity - available_qty, line.backordered_qty || 0);
  const total_price = lineTotal(line.price, quantity);
  return { ...line, quantity, qty_from_reserved, available_qty, backordered_qty, total_price };
}
