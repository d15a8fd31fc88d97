import type { Data } from '../core/data';
import { sum } from '../core/money';
import type { ReportScope } from '../insights/scope';
import { salesIn } from '../insights/sold';
import { inventoryOf } from '../inventory/stock';
import { lowStock, names } from '../products/records';
import { receivedOf } from '../purchases/records';
import { unitsOf } from '../sales/totals';
import { lastDays, todayIn } from './period';

/** What a supplier still owes a store of one variant, or would after what is only drafted. */
function orderedFor(data: Data, store: number, variant: number, isDraft: boolean): number {
  const imports = data.catalogImports.where('variant', variant).filter((row) => row.store === store);
  const lines = imports.flatMap(({ catalogItem }) => data.purchaseOrderLines.where('catalogItem', catalogItem));
  return sum(lines, (line) => {
    const order = data.purchaseOrders.get(line.order);
    const isOpen = order?.store === store && !/completed|cancelled/.test(order.status);
    return isOpen && isDraft === (order.status === 'draft') ? line.quantity - receivedOf(data, line) : 0;
  });
}

/**
 * Everything that is low, what sells best first: how many are left, were sold in the last 30 days, less what came back,
 * and are coming or drafted, and the quantity to order for another month, or up to twice the minimum.
 */
export function wantedGoods(data: Data, scope: ReportScope) {
  const lines = salesIn(data, { ...scope, ...lastDays(todayIn(scope), 30) }).flatMap(({ store, items }) =>
    items.map((item) => ({ ...unitsOf(data, item), store, variant: item.variant })),
  );
  return lowStock(data, scope.stores)
    .map(({ store, product, variant }) => {
      const { available_qty: left, low_stock_threshold } = inventoryOf(data, store, variant.id);
      const own = lines.filter((line) => line.store === store && line.variant === variant.id);
      const sold = sum(own, (units) => units.sold - units.returned - units.released);
      const coming = orderedFor(data, store, variant.id, false);
      const drafted = orderedFor(data, store, variant.id, true);
      const least = 2 * low_stock_threshold;
      const quantity = Math.max(0, Math.max(sold, least) - left - coming - drafted);
      const { label: title } = names(product, variant);
      return { store, variant: variant.id, title, left, sold, coming, drafted, least, quantity };
    })
    .sort((a, b) => b.sold - a.sold || a.left - b.left);
}
