import dayjs from 'dayjs';
import { useRouter } from 'expo-router';
import { startOfDay } from '@/core/formats/calendar-day';
import { getAccessibleStores } from '@/core/permissions/roles';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { Banner } from '@/design/banner';
import { useBoolean } from '@/design/use-boolean';
import { useOnceTrue } from '@/design/use-once-true';
import type { SalesDateRange } from '@/insights/sales-ranges';
import { LowStockSheet } from '@/products/store-products/low-stock-sheet';
import { BusinessOverviewCard, type OverviewItem } from './business-overview-card';
import type { Figure, useHomeFigures } from './use-home-figures';

const UNKNOWN = '—';
const ON_ITS_WAY = '…';
const YEAR_DAYS = 364;

// Not 0 while loading: on a slow line users would take it for the figure.
const shown = ({ value, isWaiting }: Figure) => value ?? (isWaiting ? ON_ITS_WAY : UNKNOWN);

function stockItem(lowStock: Figure, onPress?: () => void): OverviewItem {
  const { value, isWaiting } = lowStock;
  const item = {
    key: 'stock',
    label: 'Low stock',
    value: shown(lowStock),
    icon: 'package-variant',
    isWaiting,
    onPress,
  } as const;
  if (value === undefined) {
    const trend = isWaiting ? { value: 'Checking', direction: 'neutral' } : undefined;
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
  /** The store, or all stores. */
  place: number | 'all';
  storeId: number;
  onRetry: () => void;
}

/** Sales and low stock, and a banner if there is no store or product yet. */
export function HomeStatsSection({ figures, range, place, storeId, onRetry }: HomeStatsSectionProps) {
  const router = useRouter();
  const { user, refetchUser } = useLocalAuth();
  const { can } = usePermissions();
  const { sales, pending, lowStock, hasNoProduct } = figures;

  const lowList = useBoolean();
  const hasOpened = useOnceTrue(lowList.value);
  // There is no such list for all stores.
  const hasLowList = place !== 'all' && can('view_inventory', place);
  const isMissing = [sales, lowStock].some((figure) => figure && figure.value === undefined && !figure.isWaiting);

  const ofPlace = place === 'all' ? { filter: 'org' } : { filter: 'store', store: place };
  const items: OverviewItem[] = [];
  if (sales) {
    items.push({
      key: 'orders',
      label: 'Sales made',
      value: shown(sales),
      secondaryValue: shown(pending),
      secondaryLabel: 'Pending',
      isWaiting: sales.isWaiting,
      icon: 'receipt-text-outline',
      color: 'info',
      onPress: () => router.navigate(routeHref(APP_ROUTES.orgHistorySalesList, ofPlace)),
    });
  }
  if (lowStock) items.push(stockItem(lowStock, hasLowList ? lowList.onTrue : undefined));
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
      <BusinessOverviewCard subtitle={rangeText(range)} items={items} onRetry={isMissing ? onRetry : undefined} />
      {hasOpened ? <LowStockSheet storeId={storeId} open={lowList.value} setOpen={lowList.setValue} /> : null}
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
          actions={[{ label: 'Add Product', onPress: () => router.navigate(workspaceRoutes.productForm({ storeId })) }]}
        />
      ) : null}
    </>
  );
}
