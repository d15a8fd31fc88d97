import type { CartLine } from '@/records/cart';
import { lineTotal } from '../till/figures';

const units = (line: CartLine, field: 'stock_available_qty' | 'qty_from_reserved' | 'backordered_qty') =>
  line[field] || 0;

/** What the line owes: to earlier customers, whose units it takes, and to its own. */
export const owedUnits = (line: CartLine) => units(line, 'qty_from_reserved') + units(line, 'backordered_qty');

export const mostUnits = (line: CartLine) => units(line, 'stock_available_qty') + owedUnits(line);

/** Whether the line was cut down to what the stock has, and still takes all of that. */
export const isCut = ({ variant, quantity }: CartLine) => variant !== undefined && quantity >= variant.quantity;

/** The line with another quantity: free units first, then reserved ones, then those that are owed. */
export function withUnits(line: CartLine, wanted: number): CartLine {
  const quantity = Math.min(Math.max(1, wanted || 1), mostUnits(line));
  const fromStock = Math.min(quantity, units(line, 'stock_available_qty'));
  const qty_from_reserved = Math.min(quantity - fromStock, units(line, 'qty_from_reserved'));
  const backordered_qty = Math.min(quantity - fromStock - qty_from_reserved, units(line, 'backordered_qty'));
  return {
    ...line,
    quantity,
    available_qty: fromStock + qty_from_reserved,
    qty_from_reserved,
    backordered_qty,
    total_price: lineTotal(line.price, quantity),
  };
}
