import type { Data } from '../core/data';
import { cents, sum } from '../core/money';
import { worthOf } from '../sales/figures';
import type { SaleItemRow, SaleRow } from '../sales/rows';
import { netPrice, type SaleTotals, saleTotals, unitsOf } from '../sales/totals';
import { isWithin, oncePerScope, type Period, type ReportScope } from './scope';

/** A sale with what its page shows of it, and what it came to. */
export interface Sold {
  sale: SaleRow;
  totals: SaleTotals;
  worth: number;
  /** What the goods had cost that the customer keeps or still gets. */
  cost: number;
}

/** Each unit costs what was paid for its batch; one that is still to come, what it costs by now. */
export function costOf(data: Data, { id, variant }: SaleItemRow): number {
  return sum(data.movements.where('sale_item', id), ({ batch, on_hand, damaged, reserved, backordered }) => {
    const price = data.batches.get(batch)?.cost_price ?? data.variants.get(variant)?.price.cost ?? 0;
    return (reserved + backordered - on_hand - damaged) * price;
  });
}

export const salesIn = (data: Data, scope: Period & Pick<ReportScope, 'stores'>): SaleRow[] =>
  scope.stores.flatMap((store) => data.sales.where('store', store)).filter(({ sold_at }) => isWithin(scope, sold_at));

/** Several parts of a report look at the same sales. */
const totalsIn = oncePerScope((data) => {
  const known = new Map<SaleRow, SaleTotals>();
  return (sale: SaleRow): SaleTotals => {
    const totals = known.get(sale) ?? saleTotals(data, sale);
    known.set(sale, totals);
    return totals;
  };
});

/** The sales of a period, with what has become of them since. */
export const soldIn = oncePerScope((data, scope): Sold[] => {
  const totalsOf = totalsIn(data, scope);
  return salesIn(data, scope).map((sale) => {
    const totals = totalsOf(sale);
    return { sale, totals, worth: worthOf(sale, totals), cost: sum(sale.items, (item) => costOf(data, item)) };
  });
});

/** What customers still owe, whenever they bought. */
export function debtsIn(data: Data, scope: ReportScope): { sale: SaleRow; due: number }[] {
  const totalsOf = totalsIn(data, scope);
  return scope.stores
    .flatMap((store) => data.sales.where('store', store))
    .map((sale) => ({ sale, due: totalsOf(sale).amount_due }))
    .filter(({ due }) => due > 0);
}

export const completed = (sold: readonly Sold[]) => sold.filter(({ totals }) => totals.status === 'completed');

/** What was sold of each product, after returns, the most first. */
export function productsIn(data: Data, sold: readonly Sold[]): { title: string; units: number; revenue: number }[] {
  const products = new Map<number | string, { title: string; units: number; revenue: number }>();
  for (const { sale } of sold) {
    for (const item of sale.items) {
      const units = unitsOf(data, item);
      const key = data.variants.get(item.variant)?.product ?? item.product_title;
      const known = products.get(key) ?? { title: item.product_title, units: 0, revenue: 0 };
      known.units += units.sold - units.returned - units.released;
      known.revenue = cents(known.revenue + (sale.free ? 0 : netPrice(item, units)));
      products.set(key, known);
    }
  }
  return [...products.values()].filter(({ units }) => units > 0).sort((a, b) => b.units - a.units);
}
