import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { queryKeys } from '@/core/cache/query-keys';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/workspace/site-context';
import type { VariantOnSale, VariantPosDetail } from '@/records/variant';
import { VARIANT_POS_DETAIL_STALE_TIME } from '@/stores/queries';

/** Opens the sale page of a variant. The page shows the figures of the list until it has loaded newer ones. */
export function useOpenVariant() {
  const cache = useQueryClient();
  const router = useRouter();
  const { storeId, currentStore } = useSiteContext();

  return (variant: VariantOnSale, listedAt: number) => {
    const queryKey = queryKeys.variant.posDetail(storeId ?? 0, variant.id);
    const knownSince = cache.getQueryState(queryKey)?.dataUpdatedAt ?? 0;
    if (currentStore && knownSince < listedAt) {
      const detail: VariantPosDetail = { ...variant, store_settings: currentStore.settings };
      // Stored as stale, so that the page loads newer figures.
      cache.setQueryData(queryKey, detail, { updatedAt: Date.now() - VARIANT_POS_DETAIL_STALE_TIME });
    }
    router.navigate(workspaceRoutes.posProduct(variant.id));
  };
}
