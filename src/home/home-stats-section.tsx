import dayjs from 'dayjs';
import { startOfDay } from '@/core/formats/calendar-day';
import { getAccessibleStores } from '@/core/permissions/roles';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useBoolean } from '@/core/use-boolean';
import { useOnceTrue } from '@/core/use-once-true';
import { Banner } from '@/design/states/banner';
import type { SalesDateRange } from '@/insights/sales-ranges';
import { LowStockSheet } from '@/products/store-products/low-stock-sheet';
import { BusinessOverviewCard, type OverviewItem } from './business-overview-card';
import type { Figure, useHomeFigures } from './use-home-figures';

const UNKNOWN = '—';
const LOADING = '…';
const YEAR_DAYS = 364;

// Never 0 while loading: users would take it for the figure.
const shown = ({ value, isLoading }: Figure) => value ?? (isLoading ? LOADING : UNKNOWN);

function stockItem(lowStock: Figure, onPress?: () => void): OverviewItem {
  const { value, isLoading } = lowStock;
  const item = {
    key: 'stock',
    label: 'Low stock',
    value: shown(lowStock),
    icon: 'package-variant',
    isLoading,
    onPress,
  } as const;
  if (value === undefined) {
    const trend = isLoading ? { value: 'Checking', direction: 'neutral' } : undefined;
    return { ...item, color: 'info', trend };
  }
  return value > 0
    ? { ...item, color: 'error', trend: { value: 'Needs attention', direction: 'down' } }
    : { ...item, color: 'success', trend: { value: 'Healthy', direction: 'neutral' } };
}

/** Adds the year to a long range, since "24 Dec - 23 Dec" would look like two days. */
function rangeText({ startDate, endDate }: Required<SalesDateRange>) {
  const first = dayjs(startOfDay(startDate));
  const last = dayjs(startOfDay(endDate));
  const form = dayjs().diff(first, 'day') < YEAR_DAYS ? 'D MMM' : 'D MMM YYYY';
  return `${first.format(form)} - ${last.format(form)}`;
}

interface HomeStatsSectionProps {
  figures: ReturnType<typeof useHomeFigures>;
  range: Required<SalesDateRange>;
  activeStoreId: number | 'all';
  /** For what needs one store also while all are shown. */
  storeId: number;
  onRetry: () => void;
}

/** Sales and low stock, and a banner if there is no store or product yet. */
export function HomeStatsSection({ figures, range, activeStoreId, storeId, onRetry }: HomeStatsSectionProps) {
  const { user, refetchUser } = useLocalAuth();
  const { can } = usePermissions();
  const { sales, pending, lowStock, hasNoProduct } = figures;

  const lowStockSheet = useBoolean();
  const hasOpenedSheet = useOnceTrue(lowStockSheet.value);
  // All stores together have no such list.
  const canOpenLowStock = activeStoreId !== 'all' && can('view_inventory', activeStoreId);
  const hasFailed = [sales, lowStock].some((figure) => figure && figure.value === undefined && !figure.isLoading);

  const salesFilter = activeStoreId === 'all' ? { filter: 'org' } : { filter: 'store', store: activeStoreId };
  const items: OverviewItem[] = [];
  if (sales) {
    items.push({
      key: 'orders',
      label: 'Sales made',
      value: shown(sales),
      secondaryValue: shown(pending),
      secondaryLabel: 'Pending',
      isLoading: sales.isLoading,
      icon: 'receipt-text-outline',
      color: 'info',
      onPress: () => goTo(routeHref(APP_ROUTES.orgHistorySalesList, salesFilter)),
    });
  }
  if (lowStock) items.push(stockItem(lowStock, canOpenLowStock ? lowStockSheet.onTrue : undefined));
  const hasNoStore = !items.length && !getAccessibleStores(user).length;
  if (!items.length) {
    items.push({
      key: 'overview-empty',
      label: 'Overview',
      value: UNKNOWN,
      secondaryLabel: 'No authorized operational metrics',
      icon: 'view-dashboard-outline',
      color: 'info',
    });
  }

  return (
    <>
      <BusinessOverviewCard subtitle={rangeText(range)} items={items} onRetry={hasFailed ? onRetry : undefined} />
      {hasOpenedSheet ? (
        <LowStockSheet storeId={storeId} open={lowStockSheet.value} setOpen={lowStockSheet.setValue} />
      ) : null}
      {hasNoStore ? (
        <Banner
          variant="warning"
          icon="storefront-outline"
          title="You Have No Store Yet"
          message="Ask your manager to assign you to one."
          actions={[{ label: 'Look again', onPress: () => void refetchUser().catch(() => undefined) }]}
        />
      ) : null}
      {hasNoProduct && can('create_products', storeId) ? (
        <Banner
          variant="error"
          icon="package-variant"
          title="Your Store Is Empty"
          message="Add your first product and start tracking sales and inventory performance!"
          actions={[{ label: 'Add Product', onPress: () => goTo(workspaceRoutes.productForm({ storeId })) }]}
        />
      ) : null}
    </>
  );
}
