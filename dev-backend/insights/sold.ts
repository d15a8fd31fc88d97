import type { Data } from '../core/data';
import { roundMoney, sum } from '../core/money';
import { revenueOf } from '../sales/figures';
import type { SaleItemRow, SaleRow } from '../sales/rows';
import { netPrice, type SaleTotals, saleTotals, unitsOf } from '../sales/totals';
import { isWithin, oncePerScope } from './scope';

/** A sale with its totals, revenue and cost. */
export interface Sold {
  sale: SaleRow;
  totals: SaleTotals;
  revenue: number;
  /** The purchase price of the units that were not returned. */
  cost: number;
}

/** Units cost what was paid for their batch. A back-ordered unit has no batch yet, and costs today's purchase price. */
export function costOf(data: Data, { id, variant }: SaleItemRow): number {
  return sum(data.movements.where('sale_item', id), ({ batch, on_hand, damaged, reserved, backordered }) => {
    const price = data.batches.get(batch)?.cost_price ?? data.variants.get(variant)?.price.cost ?? 0;
    return (reserved + backordered - on_hand - damaged) * price;
  });
}

/** The sales of a period, less what was returned since. Computed once for all parts of a report. */
export const soldIn = oncePerScope((data, scope): Sold[] =>
  scope.stores
    .flatMap((store) => data.sales.where('store', store))
    .filter(({ sold_at }) => isWithin(scope, sold_at))
    .map((sale) => {
      const totals = saleTotals(data, sale);
      return { sale, totals, revenue: revenueOf(sale, totals), cost: sum(sale.items, (item) => costOf(data, item)) };
    }),
);

export const completed = (sold: readonly Sold[]) => sold.filter(({ totals }) => totals.status === 'completed');

/** Units and revenue of each product, less returns, best sellers first. */
export function productsIn(data: Data, sold: readonly Sold[]): { title: string; units: number; revenue: number }[] {
  const products = new Map<number | string, { title: string; units: number; revenue: number }>();
  for (const { sale } of sold) {
    for (const item of sale.items) {
      const units = unitsOf(data, item);
      const key = data.variants.get(item.variant)?.product ?? item.product_title;
      const known = products.get(key) ?? { title: item.product_title, units: 0, revenue: 0 };
      known.units += units.sold - units.returned - units.released;
      known.revenue = roundMoney(known.revenue + (sale.free ? 0 : netPrice(item, units)));
      products.set(key, known);
    }
  }
  return [...products.values()].filter(({ units }) => units > 0).sort((a, b) => b.units - a.units);
}
