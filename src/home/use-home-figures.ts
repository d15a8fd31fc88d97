import { useIsFocused } from 'expo-router';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useWhyNoData } from '@/core/why-no-data';
import { useSiteContext } from '@/core/workspace/site-context';
import { type SalesDateRange, toNumber } from '@/insights/sales-ranges';
import { useOrgDashboard, useOrgLowStockProducts } from '@/organizations/queries';
import { useLowStockVariants } from '@/products/queries';
import type { PaginatedPage } from '@/records/page';
import { useStoreDashboard } from '@/stores/queries';

const LOW_STOCK_LIMIT = 100;

/** `value` is absent while it loads (`isWaiting`) and after a failure. */
export type Figure = { value?: number; isWaiting: boolean };

/** Loads the figures of one store or of all, as far as the user may see them, while the page shows. */
export function useHomeFigures(storeId: number | 'all', { startDate, endDate }: Required<SalesDateRange>) {
  const { can } = usePermissions();
  const { orgId } = useSiteContext();
  const isFocused = useIsFocused();

  const isAllStores = storeId === 'all';
  const store = isAllStores ? 0 : storeId;
  const organization = isAllStores ? (orgId ?? 0) : 0;
  const maySeeSales = can('view_sales', store);
  const maySeeProducts = can('view_products', store);
  const hasPlace = store + organization > 0;
  const runs = { dashboard: hasPlace && (maySeeSales || maySeeProducts), lowStock: hasPlace && maySeeProducts };

  const ofStore = useStoreDashboard(store, startDate, endDate, isFocused && runs.dashboard);
  const ofAll = useOrgDashboard(organization, startDate, endDate, isFocused && runs.dashboard);
  const lowInStore = useLowStockVariants(store, isFocused && runs.lowStock);
  const lowInAll = useOrgLowStockProducts(organization, LOW_STOCK_LIMIT, isFocused && runs.lowStock);
  const dashboard = isAllStores ? ofAll : ofStore;
  const lowStock = isAllStores ? lowInAll : lowInStore;

  const summary = dashboard.data;
  // For all stores only the first page is loaded. It says how many rows there are.
  const lowPage = lowInAll.data as PaginatedPage<unknown> | undefined;
  const lowListed = isAllStores ? (lowPage?.count ?? lowPage?.results.length) : lowInStore.data?.length;
  const isSummaryWaiting = useWhyNoData(dashboard) === 'loading';
  const isLowStockWaiting = useWhyNoData(lowStock) === 'loading';
  const counted = (count: unknown): Figure => ({
    value: summary && toNumber(count),
    isWaiting: !summary && isSummaryWaiting,
  });

  return {
    sales: maySeeSales ? counted(summary?.total_sales_count) : null,
    pending: counted(summary?.pending_sales_count),
    lowStock: maySeeProducts
      ? {
          value: lowListed ?? (summary && toNumber(summary.low_stock_count)),
          isWaiting: lowListed === undefined && !summary && (isSummaryWaiting || isLowStockWaiting),
        }
      : null,
    hasNoProduct: !isAllStores && summary?.has_product === false,
    refresh: async () => {
      const asked = [runs.dashboard ? dashboard.refetch() : null, runs.lowStock ? lowStock.refetch() : null];
      const failed = (await Promise.all(asked)).filter((result) => result?.isError);
      if (failed.length) console.warn(`Home refresh completed with ${failed.length} failed listener(s).`);
    },
  };
}
