import { dayOf, startOfDay } from '@/core/formats/calendar-day';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useBoolean } from '@/core/use-boolean';
import { useClock } from '@/core/use-clock';
import { useSingleAction } from '@/core/use-single-action';
import { PageGround } from '@/design/page/page-ground';
import { AppScrollScreen } from '@/design/page/screen';
import { resolveSalesDateRange } from '@/insights/sales-ranges';
import { pullToRefresh } from '@/pages/page';
import { ProductScanActionModal } from '@/products/scan-action/product-scan-action-modal';
import { MyTasksCard } from '@/workforce/tasks/my-tasks-card';
import { DashboardHeader } from './dashboard-header';
import { HomeStatsSection } from './home-stats-section';
import { Later } from './later';
import { QuickActionsCard } from './quick-actions-card';
import { useHomeChoice } from './use-home-choice';
import { useHomeFigures } from './use-home-figures';
import { useQuickActions } from './use-quick-actions';

/** The first tab: figures of the business, and shortcuts to the most common tasks. */
export function HomePage() {
  const today = useClock(dayOf);
  const choice = useHomeChoice();
  const { activeStoreId, actionStoreId, bucket, customRange } = choice;
  const range = resolveSalesDateRange(bucket, customRange, startOfDay(today));
  const figures = useHomeFigures(activeStoreId, range);
  const [refresh, isRefreshing] = useSingleAction(figures.refresh);
  const { isOwner, can } = usePermissions();
  const scanner = useBoolean();
  const actions = useQuickActions(actionStoreId, scanner.onTrue);
  const onRefresh = () => void refresh();

  return (
    <PageGround>
      <DashboardHeader
        activeStoreId={activeStoreId}
        storeList={choice.stores}
        selectedDateFilter={bucket}
        customDateRange={customRange}
        onStoreChange={choice.setStore}
        onDateChange={choice.setBucket}
        onCustomDateChange={choice.setCustomRange}
        onRefresh={onRefresh}
      />
      <AppScrollScreen gap={12} refreshControl={pullToRefresh({ refreshing: isRefreshing, onRefresh })}>
        <HomeStatsSection
          figures={figures}
          range={range}
          activeStoreId={activeStoreId}
          storeId={actionStoreId}
          onRetry={onRefresh}
        />
        <QuickActionsCard actions={actions} />
        {!isOwner && can('view_tasks', actionStoreId) ? <Later>{() => <MyTasksCard />}</Later> : null}
      </AppScrollScreen>
      <ProductScanActionModal visible={scanner.value} storeId={actionStoreId} onClose={scanner.onFalse} />
    </PageGround>
  );
}
