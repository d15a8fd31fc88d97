import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';

/** The ids in the address of a product page. Without a store there, it is the one where the user works. */
export function useProductRoute() {
  const params = useLocalSearchParams();
  const site = useSiteContext();
  return {
    storeId: params.storeId ? routeId(params.storeId) : (site.storeId ?? 0),
    productId: routeId(params.productId),
    variantId: routeId(params.variantId),
  };
}
