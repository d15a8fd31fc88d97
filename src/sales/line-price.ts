import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import type { Sale, SaleItem } from '@/records/sale';

type PricedLine = Pick<SaleItem, 'quantity' | 'total_price'>;

/** What some units of a line were sold for. Its `price` may be that of a part: a cart joins units of several prices. */
export const priceOf = ({ quantity, total_price }: PricedLine, units: number) =>
  quantity ? roundMoney((total_price * units) / quantity) : 0;

export const unitPrice = (line: PricedLine) => priceOf(line, 1);

/** How much of each line is still the customer's. What was never handed over may be free for others again. */
export function keptIn({ items, net_quantity }: Sale): (item: SaleItem) => number {
  const sold = ({ quantity, returned_qty }: SaleItem) => Math.max(0, quantity - returned_qty);
  if (sumOf(items, sold) <= net_quantity) return sold;
  return ({ delivered_qty, reserved_qty, returned_qty }) => Math.max(0, delivered_qty + reserved_qty - returned_qty);
}

/** What some of the kept units count when they come back: the worth of all less that of the rest, so no cent is left over. */
export const priceBack = (line: PricedLine, kept: number, units: number) =>
  roundMoney(priceOf(line, kept) - priceOf(line, kept - units));
