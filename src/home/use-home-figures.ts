import { useIsFocused } from 'expo-router';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { useWhyNoData } from '@/core/why-no-data';
import { type SalesDateRange, toNumber } from '@/insights/sales-ranges';
import { useOrgDashboard, useOrgLowStockProducts } from '@/organizations/queries';
import { useLowStockVariants } from '@/products/queries';
import type { PaginatedPage } from '@/records/page';
import { useStoreDashboard } from '@/stores/queries';

const LOW_STOCK_LIMIT = 100;

/** `value` is absent while it loads (`isLoading`) and after a failure. */
export type Figure = { value?: number; isLoading: boolean };

/** Loads the figures of one store or of all, as far as the user may see them, while the page shows. */
export function useHomeFigures(storeId: number | 'all', { startDate, endDate }: Required<SalesDateRange>) {
  const { can } = usePermissions();
  const { orgId } = useSiteContext();
  const isFocused = useIsFocused();

  const isAllStores = storeId === 'all';
  // One of these ids is 0, so that its figures are not loaded.
  const store = isAllStores ? 0 : storeId;
  const organization = isAllStores ? (orgId ?? 0) : 0;
  const maySeeSales = can('view_sales', store);
  const maySeeProducts = can('view_products', store);
  const hasId = Boolean(store || organization);
  const loadsDashboard = hasId && (maySeeSales || maySeeProducts);
  const loadsLowStock = hasId && maySeeProducts;

  const ofStore = useStoreDashboard(store, startDate, endDate, isFocused && loadsDashboard);
  const ofAll = useOrgDashboard(organization, startDate, endDate, isFocused && loadsDashboard);
  const lowInStore = useLowStockVariants(store, isFocused && loadsLowStock);
  const lowInAll = useOrgLowStockProducts(organization, LOW_STOCK_LIMIT, isFocused && loadsLowStock);
  const dashboard = isAllStores ? ofAll : ofStore;
  const lowStock = isAllStores ? lowInAll : lowInStore;

  const summary = dashboard.data;
  // For all stores only the first page is loaded. It says how many rows there are.
  const lowPage = lowInAll.data as PaginatedPage<unknown> | undefined;
  const lowStockCount = isAllStores ? (lowPage?.count ?? lowPage?.results.length) : lowInStore.data?.length;
  const isSummaryLoading = useWhyNoData(dashboard) === 'loading';
  const isLowStockLoading = useWhyNoData(lowStock) === 'loading';
  const counted = (count: unknown): Figure => ({
    value: summary && toNumber(count),
    isLoading: !summary && isSummaryLoading,
  });

  return {
    sales: maySeeSales ? counted(summary?.total_sales_count) : null,
    pending: counted(summary?.pending_sales_count),
    lowStock: maySeeProducts
      ? {
          value: lowStockCount ?? (summary && toNumber(summary.low_stock_count)),
          isLoading: lowStockCount === undefined && !summary && (isSummaryLoading || isLowStockLoading),
        }
      : null,
    hasNoProduct: !isAllStores && summary?.has_product === false,
    refresh: async () => {
      const reloads = [loadsDashboard ? dashboard.refetch() : null, loadsLowStock ? lowStock.refetch() : null];
      const failed = (await Promise.all(reloads)).filter((result) => result?.isError);
      if (failed.length) console.warn(`Home refresh completed with ${failed.length} failed listener(s).`);
    },
  };
}
