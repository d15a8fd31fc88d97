import dayjs from 'dayjs';
import { useRouter } from 'expo-router';
import { startOfDay } from '@/core/formats/calendar-day';
import { usePermissions } from '@/core/permissions/use-permissions';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { Banner } from '@/design/banner';
import type { SalesDateRange } from '@/insights/sales-ranges';
import { BusinessOverviewCard, type OverviewItem } from './business-overview-card';
import type { Figure, useHomeFigures } from './use-home-figures';

const UNKNOWN = '—';
const ON_ITS_WAY = '…';
const YEAR_DAYS = 364;

// Never a zero: on a slow line somebody reads it.
const shown = ({ value, isWaiting }: Figure) => value ?? (isWaiting ? ON_ITS_WAY : UNKNOWN);

function stockItem(lowStock: Figure): OverviewItem {
  const { value, isWaiting } = lowStock;
  const item = {
    key: 'stock',
    label: 'Low stock',
    value: shown(lowStock),
    icon: 'package-variant',
    isWaiting,
  } as const;
  if (value === undefined) {
    const trend = isWaiting ? { value: 'Checking', direction: 'neutral' } : undefined;
    return { ...item, color: 'info', trend };
  }
  return value > 0
    ? { ...item, color: 'error', trend: { value: 'Needs attention', direction: 'down' } }
    : { ...item, color: 'success', trend: { value: 'Healthy', direction: 'neutral' } };
}

/** Days of an earlier year say so; "24 Dec - 23 Dec" would else read as two days. */
function rangeText({ startDate, endDate }: Required<SalesDateRange>) {
  const [first, last] = [startDate, endDate].map((day) => dayjs(startOfDay(day)));
  const form = dayjs().diff(first, 'day') < YEAR_DAYS ? 'D MMM' : 'D MMM YYYY';
  return `${first?.format(form)} - ${last?.format(form)}`;
}

interface HomeStatsSectionProps {
  figures: ReturnType<typeof useHomeFigures>;
  range: Required<SalesDateRange>;
  storeId: number;
  onRetry: () => void;
}

/** How the business does, and the way out for a store that has nothing to sell yet. */
export function HomeStatsSection({ figures, range, storeId, onRetry }: HomeStatsSectionProps) {
  const router = useRouter();
  const { can } = usePermissions();
  const { sales, pending, lowStock, hasNoProduct } = figures;

  const isMissing = [sales, lowStock].some((figure) => figure && figure.value === undefined && !figure.isWaiting);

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
    });
  }
  if (lowStock) items.push(stockItem(lowStock));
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
