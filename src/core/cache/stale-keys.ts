import type { QueryKey } from '@tanstack/react-query';
import { queryKeys } from './query-keys';

// What many features show and many writes touch: each write takes its list from here, so that a page added later is
// refreshed by all of them. Asked for anew at once is only what stands on a screen.

/** Stock has moved, or what is sold has changed, in this store. */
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
