/**
 * Builds the cache keys as arrays that run from the general to the specific part. A query and the
 * code that invalidates it must use the same builder, because a key matches by its parts and their
 * order. An id may be null or undefined and then stays in the key as it is.
 */
type Id = number | string | null | undefined;
type Day = string | null | undefined;

/** Cache keys of data that no page loads yet. */
export const spareKeys = {
  sessionSnapshot: ['auth', 'session', 'snapshot'],
  organization: {
    closeReport: (orgId: Id, date: Day) => ['organizations', orgId, 'close_report', date],
  },
  store: {
    active: ['stores', 'active'],
    activities: (storeId: Id) => ['stores', storeId, 'activities'],
    closeReport: (storeId: Id, date: Day) => ['stores', storeId, 'close_report', date],
    // Without a limit the last part is null, so the key keeps its length of seven parts.
    salesDateRange: (storeId: Id, start: Day, end: Day, limit: number | null = null) => [
      'stores',
      storeId,
      'sales',
      'date-range',
      start,
      end,
      limit,
    ],
  },
  product: {
    saleDetail: (productId: Id) => ['products', productId, 'sale'],
    variant: (productId: Id, variantId: Id) => ['products', productId, 'variants', variantId],
    variantArchives: (productId: Id) => ['products', productId, 'variants', 'archives'],
    // Begins with the key of `variantArchives`, so invalidating that list also reaches the
    // details.
    variantArchiveDetail: (productId: Id, variantId: Id) => ['products', productId, 'variants', 'archives', variantId],
  },
  variant: {
    saleDetail: (variantId: Id) => ['variants', variantId, 'sale'],
    storeDetailInfo: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'details'],
    variantHistory: (storeId: Id, variantId: Id) => ['stores', storeId, 'variants', variantId, 'inventory', 'history'],
  },
};
