/*
 * Builds the start page of the insights from the other reports, all for one scope. Sales, expenses
 * and finance are read first, then each figure is added only if the caller has the right to it. A
 * figure without that right is absent from the answer, not zero, because spreading `false` adds no
 * key.
 */
import type { InsightsOverview, StoreComparison } from '@/records/insights';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import { lowStock } from '../products/records';
import { financeOf } from './finance';
import { inventoryHealth } from './inventory';
import type { ReportScope } from './scope';
import { signalsOf } from './signals';
import { completed, type Sold, soldIn } from './sold';
import { approved, spentIn } from './spent';

function compareStores(data: Data, { stores, sees }: ReportScope, sold: readonly Sold[]): StoreComparison[] {
  // With `flatMap`, an empty list drops a store that has no record, and a single object is added
  // as it is.
  return stores.flatMap((id) => {
    const store = data.stores.get(id);
    const own = sold.filter(({ sale }) => sale.store === id);
    if (!store) return [];
    return {
      store_id: id,
      store_name: store.name,
      is_active: store.is_active,
      ...(sees.sales && { sales_count: completed(own).length }),
      ...(sees.operations && { low_stock_count: lowStock(data, [id]).length }),
      ...(sees.revenue && { net_revenue: sum(own, (sale) => sale.revenue) }),
    };
  });
}

export function overviewReport(data: Data, scope: ReportScope): InsightsOverview {
  const { sees, store, now } = scope;
  // The inventory part needs the same sales for its best sellers. Passing on the same scope
  // object, not a copy, lets both use one cached result.
  const sold = soldIn(data, scope);
  const finance = financeOf(data, scope);
  // Pending and rejected expenses must not count towards the total.
  const expenses = approved(spentIn(data, scope));
  return {
    capabilities: sees,
    kpis: {
      ...(sees.revenue && { total_revenue: finance.revenue }),
      ...(sees.profit && { net_profit: finance.net_profit }),
      ...(sees.sales && { completed_sales_count: completed(sold).length }),
    },
    focus_cards: signalsOf(data, scope),
    ...(sees.operations && { inventory_health: inventoryHealth(data, scope) }),
    finance_health: finance,
    ...(sees.comparisons && store === null && { store_comparison: compareStores(data, scope, sold) }),
    ...(sees.expenses && { expenses: { count: expenses.length, total: sum(expenses, ({ amount }) => amount) } }),
    computed_at: now,
  };
}
