import { useState } from 'react';
import { useAppSettings } from '@/core/display-settings';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { useResettableState } from '@/core/use-resettable-state';
import type { SalesChartBucket, SalesDateRange } from '@/insights/sales-ranges';
import type { AppDisplayPreferences } from '@/records/app-settings';

type DefaultRange = AppDisplayPreferences['default_date_range'];

const BUCKETS: Record<DefaultRange, SalesChartBucket> = { '7d': '7d', '30d': '30d', '90d': '3m', '365d': '12m' };

const mapDefaultRangeToBucket = (range?: DefaultRange): SalesChartBucket => (range && BUCKETS[range]) ?? '30d';

/** The store and the days that Home shows. */
export function useHomeChoice() {
  const { user } = useLocalAuth();
  const usualBucket = mapDefaultRangeToBucket(useAppSettings().settings.default_date_range);
  const workspaceStoreId = useSiteContext().storeId ?? 0;
  const [bucket, setBucket] = useResettableState(usualBucket, usualBucket);
  const [chosenStore, setStore] = useResettableState<number | 'all'>(workspaceStoreId, workspaceStoreId);
  const [customRange, setCustomRange] = useState<SalesDateRange>({});

  const stores = getAccessibleStores(user).map(({ id, name }) => ({ id, name: name ?? '' }));
  const isOpen = chosenStore === 'all' || stores.some(({ id }) => id === chosenStore);
  const activeStoreId = isOpen ? chosenStore : workspaceStoreId;

  return {
    stores,
    activeStoreId,
    setStore,
    /** The store for the quick actions, which need one also while all stores are shown. */
    actionStoreId: activeStoreId === 'all' ? workspaceStoreId : activeStoreId,
    bucket,
    setBucket,
    customRange,
    setCustomRange,
  };
}
