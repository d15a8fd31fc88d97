import type { QueryKey } from '@tanstack/react-query';
import { queryKeys } from './query-keys';

// What many features show and many writes touch: each write takes its list from here, so that a page added later is
// refreshed by all of them. Asked for anew at once is only what stands on a screen.

/** What is sold has changed: a name, a price, whether it is sold at all. Each store that has some of it shows that. */
export const STALE_AFTER_CATALOGUE_CHANGE: QueryKey[] = [
  queryKeys.store.list,
  queryKeys.product.list,
  queryKeys.variant.list,
  queryKeys.organization.list,
];

/** Stock has moved in this store. */
export const staleAfterStockChange = (storeId: number): QueryKey[] => [
  queryKeys.store.detail(storeId),
  queryKeys.product.list,
  queryKeys.variant.list,
  queryKeys.organization.list,
];

/** A sale was made here, or one has changed: a payment, a delivery, a return, an exchange. */
export const staleAfterSale = (storeId: number, saleId?: number): QueryKey[] => [
  ...['sales', 'dashboard', 'products', 'variants', 'inventory', 'customers'].map((part) => ['stores', storeId, part]),
  queryKeys.product.list,
  queryKeys.variant.list,
  queryKeys.organization.list,
  ['customers'],
  ...(saleId ? [queryKeys.sales.detail(saleId), queryKeys.sales.detail(saleId, storeId)] : []),
];
