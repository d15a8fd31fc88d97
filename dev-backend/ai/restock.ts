import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { sum } from '../core/money';
import { inventoryOf, movementsOf } from '../inventory/stock';
import { lowStock, names } from '../products/records';
import { receivedOf } from '../purchases/records';

/** What a supplier still owes a store of one variant. An order that is only drafted counts, too. */
function comingTo(data: Data, store: number, variant: number): number {
  const imports = data.catalogImports.where('variant', variant).filter((row) => row.store === store);
  const lines = imports.flatMap(({ catalogItem }) => data.purchaseOrderLines.where('catalogItem', catalogItem));
  return sum(lines, (line) => {
    const order = data.purchaseOrders.get(line.order);
    const counts = order?.store === store && !/completed|cancelled/.test(order.status);
    return counts ? line.quantity - receivedOf(data, line) : 0;
  });
}

/**
 * Everything that is low, what sells best first: how many are left, were sold in the last 30 days, less what came back,
 * and are coming, and the quantity to order for another month.
 */
export function wantedGoods(data: Data, stores: number[], now: string) {
  const monthAgo = new Date(Date.parse(now) - 30 * dayMs).toISOString();
  return lowStock(data, stores)
    .map(({ store, product, variant }) => {
      const { available_qty: left, low_stock_threshold } = inventoryOf(data, store, variant.id);
      const moved = movementsOf(data, store, variant.id).filter(
        (movement) => movement.sale_item !== null && movement.created_at >= monthAgo,
      );
      const sold = 0 - sum(moved, ({ on_hand, damaged }) => on_hand + damaged);
      const coming = comingTo(data, store, variant.id);
      const quantity = Math.max(0, Math.max(sold, 2 * low_stock_threshold) - left - coming);
      return { store, variant: variant.id, title: names(product, variant).label, left, sold, coming, quantity };
    })
    .sort((a, b) => b.sold - a.sold || a.left - b.left);
}
