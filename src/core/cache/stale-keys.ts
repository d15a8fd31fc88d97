import type { Query, QueryKey } from '@tanstack/react-query';
import { isTenantQueryKey } from './query-cache';
import { queryKeys } from './query-keys';

// What many features show and many writes touch: each write takes its list from here, so that a page added later is
// refreshed by all of them. Asked for anew at once is only what stands on a screen.

/** Something costs more or less, or has another code. Each store that has some of it shows that. */
export const STALE_AFTER_PRICE_CHANGE: QueryKey[] = [
  queryKeys.store.codes,
  queryKeys.store.list,
  queryKeys.product.list,
  queryKeys.variant.list,
  queryKeys.organization.list,
];

/** What is sold has changed: a name, or whether it is sold at all. */
export const STALE_AFTER_CATALOGUE_CHANGE: QueryKey[] = [['store', 'catalogue'], ...STALE_AFTER_PRICE_CHANGE];

/** Stock has moved in this store, or in one that the caller doesn't know. */
export const staleAfterStockChange = (storeId?: number): QueryKey[] => [
  storeId ? queryKeys.store.detail(storeId) : queryKeys.store.list,
  queryKeys.product.list,
  queryKeys.variant.list,
  queryKeys.organization.list,
];

const partsOf = (storeId: number, ...parts: string[]): QueryKey[] => parts.map((part) => ['stores', storeId, part]);

/** How much there is of everything here. A refusal for stock says that somebody else was quicker. */
export const stockKeys = (storeId: number): QueryKey[] => [
  ...partsOf(storeId, 'products', 'variants', 'inventory'),
  queryKeys.product.list,
  queryKeys.variant.list,
];

/** So old may be what a page shows of sales, stock and money: colleagues work on other phones. */
export const WORK_STALE_TIME = 30_000;

/** Every sale of this store, by itself and in each list: what they tell of the store or of a customer has changed. */
export const salesKeys = (storeId: number): QueryKey[] => [
  queryKeys.store.sales(storeId),
  queryKeys.organization.list,
  ['sales'],
  ['store', storeId, 'sales'],
];

/** A sale was made here, or one has changed: a payment, a delivery, a return, an exchange. */
export const staleAfterSale = (storeId: number, saleId?: number): QueryKey[] => [
  ...partsOf(storeId, 'sales', 'dashboard', 'profile', 'members', 'customers'),
  ...stockKeys(storeId),
  queryKeys.organization.list,
  ['customers'],
  ['sale-qr-lookup'],
  ...(saleId ? [queryKeys.sales.detail(saleId), queryKeys.sales.detail(saleId, storeId)] : []),
];

/**
 * Somebody has opened a notification: what was loaded before must not deny it, and it may be about anything. Names stay,
 * since there are many, and so does the inbox, which is asked for by itself.
 */
export const isOlderThanNews = ({ queryKey }: Query) =>
  isTenantQueryKey(queryKey) && queryKey[0] !== 'notifications' && queryKey[1] !== 'catalogue';

/** Somebody's place in the business has changed: their own record, and every list of an organization or a store. */
export const isOfMembers = ({ queryKey }: Query) => queryKey[2] === 'members';

/** For a member who is gone: only the lists, since their own record no longer exists. */
export const isMemberList = (query: Query) => isOfMembers(query) && typeof query.queryKey[3] !== 'number';
