import { FocusCards } from '@/ai/focus-cards';
import type { InsightCapabilities, InsightScope, InsightsOverview, StoreComparison } from '@/records/insights';
import { countOf, FigureTiles, Rows, useMoney } from './section-kit';

interface OverviewSectionProps {
  report: InsightsOverview;
  may: InsightCapabilities;
  scope: InsightScope;
  mayAskAi: boolean;
}

/** The totals, a comparison of the stores, and cards with advice. */
export function OverviewSection({ report, may, scope, mayAskAi }: OverviewSectionProps) {
  const money = useMoney();
  const { kpis = {}, focus_cards = [], store_comparison = [] } = report;
  return (
    <>
      <FigureTiles
        figures={{
          Revenue: may.revenue && money(kpis.total_revenue),
          'Net profit': may.profit && money(kpis.net_profit),
          Sales: may.sales && kpis.completed_sales_count,
        }}
      />
      {scope === 'organization' && may.comparisons ? (
        <Rows
          title="Store comparison"
          rows={store_comparison.map((store) => ({
            id: store.store_id,
            label: store.is_active ? store.store_name : `${store.store_name} (Inactive)`,
            detail: activityOf(store),
            value: may.revenue && money(store.net_revenue),
          }))}
        />
      ) : null}
      <FocusCards cards={focus_cards} enableAskAi={mayAskAi} aiScope={scope} />
    </>
  );
}

function activityOf({ sales_count, low_stock_count }: StoreComparison): string {
  const sales = sales_count === undefined ? 'Operational comparison' : countOf(sales_count, 'sale');
  return low_stock_count === undefined ? sales : `${sales} · ${low_stock_count} low stock`;
}
