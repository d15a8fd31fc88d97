import { useEffect, useEffectEvent } from 'react';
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

/**
 * Orders name their stores as these are called by now, and no more. The user's record that knows none of that name is an
 * older one, and is read anew.
 */
export function useStoreNames(orders: PurchaseOrder[] = []) {
  const { user, refetchUser } = useLocalAuth();
  const orgId = useSiteContext().orgId ?? 0;
  const isKnown = (order: PurchaseOrder) => user?.current_org?.stores?.some(({ name }) => name === order.store_name);
  const unknown = orders
    .filter((order) => rolesIn(order, orgId).includes('buyer') && !isKnown(order))
    .map(({ store_name }) => store_name)
    .join();
  const renew = useEffectEvent(() => void refetchUser().catch(() => undefined));
  useEffect(() => {
    if (unknown) renew();
  }, [unknown]);
}
