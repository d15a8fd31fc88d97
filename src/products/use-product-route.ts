import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/workspace/site-context';

/** What a product page is about. Where its address names no store, that is the one in which the user works. */
export function useProductRoute() {
  const params = useLocalSearchParams();
  const site = useSiteContext();
  return {
    storeId: params.storeId ? routeId(params.storeId) : (site.storeId ?? 0),
    productId: routeId(params.productId),
    variantId: routeId(params.variantId),
  };
}
