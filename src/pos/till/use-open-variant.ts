import { useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/session/site-context';
import { itemsOf, type ListData } from '@/pages/list-items';
import type { VariantOnSale, VariantPosDetail } from '@/records/variant';
import { VARIANT_POS_DETAIL_STALE_TIME } from '@/stores/queries';

/** Opens the sale page of a variant. If one of the till's lists has its figures, the page shows them until it has loaded. */
export function useOpenVariant() {
  const cache = useQueryClient();
  const { storeId, currentStore } = useSiteContext();

  return (id: number) => {
    const store = storeId ?? 0;
    const queryKey = queryKeys.variant.posDetail(store, id);
    const knownSince = cache.getQueryState(queryKey)?.dataUpdatedAt ?? 0;
    const listed = cache
      .getQueryCache()
      .findAll({ queryKey: queryKeys.store.productsSale(store) })
      .filter(({ state }) => state.dataUpdatedAt > knownSince)
      .sort((a, b) => b.state.dataUpdatedAt - a.state.dataUpdatedAt)
      .flatMap(({ state }) => itemsOf(state.data as ListData<VariantOnSale>))
      .find((variant) => variant.id === id);
    if (currentStore && listed) {
      const detail: VariantPosDetail = { ...listed, store_settings: currentStore.settings };
      // Stored as stale, so that the page loads newer figures.
      cache.setQueryData(queryKey, detail, { updatedAt: Date.now() - VARIANT_POS_DETAIL_STALE_TIME });
    }
    goTo(workspaceRoutes.posProduct(id));
  };
}
