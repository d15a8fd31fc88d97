import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import type { CartLine } from '@/records/cart';
import { priceOf } from '@/sales/line-price';

const units = (line: CartLine, field: 'stock_available_qty' | 'qty_from_reserved' | 'backordered_qty') =>
  line[field] || 0;

/** What the line owes: to earlier customers, whose units it takes, and to its own. */
export const owedUnits = (line: CartLine) => units(line, 'qty_from_reserved') + units(line, 'backordered_qty');

export const mostUnits = (line: CartLine) => units(line, 'stock_available_qty') + owedUnits(line);

/** Whether the line was cut down to what the stock has, and still takes all of that. */
export const isCut = ({ variant, quantity }: CartLine) => variant !== undefined && quantity >= variant.quantity;

/** So many units by what they cost: those that joined the line last are the first to leave it. */
export function partsOf(line: CartLine, units = line.quantity) {
  const parts = line.parts ?? [line];
  let left = units;
  return parts.flatMap((part, index) => {
    const quantity = index === parts.length - 1 ? left : Math.min(left, part.quantity);
    left -= quantity;
    return quantity ? [{ quantity, total_price: priceOf(part, quantity) }] : [];
  });
}

/** Divides units over the stock: free ones first, then reserved ones, then those that are owed. Each costs what it did. */
export function divideUnits(line: CartLine, wanted: number) {
  const quantity = Math.min(wanted, mostUnits(line));
  const fromStock = Math.min(quantity, units(line, 'stock_available_qty'));
  const qty_from_reserved = Math.min(quantity - fromStock, units(line, 'qty_from_reserved'));
  const available_qty = fromStock + qty_from_reserved;
  return {
    quantity,
    available_qty,
    qty_from_reserved,
    backordered_qty: quantity - available_qty,
    total_price: roundMoney(sumOf(partsOf(line, quantity), ({ total_price }) => total_price)),
  };
}

/** The line with another quantity. */
export const withUnits = (line: CartLine, wanted: number): CartLine => ({
  ...line,
  ...divideUnits(line, Math.max(1, wanted || 1)),
});
