import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/workspace/site-context';
import type { PurchaseOrder } from '@/records/purchase-order';
import { type PurchaseOrderRole, rolesIn } from './order-steps';

/** For which sides of an order the user acts: the buyer's steps are for those who work in the store where the goods go. */
export function useActingRoles(): (order: PurchaseOrder) => PurchaseOrderRole[] {
  const { user } = useLocalAuth();
  const orgId = useSiteContext().orgId ?? 0;
  const stores = getAccessibleStores(user);
  return (order) =>
    rolesIn(order, orgId).filter((role) => role === 'supplier' || stores.some(({ name }) => name === order.store_name));
}
