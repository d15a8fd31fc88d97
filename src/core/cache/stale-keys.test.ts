import { QueryClient, type QueryKey } from '@tanstack/react-query';
import { queryKeys } from './query-keys';
import { STALE_AFTER_CATALOGUE_CHANGE, staleAfterSale, staleAfterStockChange } from './stale-keys';

const STORE = 101;

const WRITES: [string, QueryKey[], boolean, boolean][] = [
  ['a sale', staleAfterSale(STORE, 7), false, true],
  ['a delivery', staleAfterStockChange(STORE), false, true],
  ['what a supplier sent', staleAfterStockChange(), false, true],
  ['a new name', STALE_AFTER_CATALOGUE_CHANGE, true, true],
];

test.each(WRITES)(
  'after %s the till asks anew for what is right no longer, and for nothing else',
  (_, stale, names, stock) => {
    const cache = new QueryClient();
    const keys = [
      queryKeys.store.catalogue(STORE),
      queryKeys.store.productsSale(STORE),
      queryKeys.variant.posDetail(STORE, 5),
    ];
    for (const queryKey of keys) cache.setQueryData(queryKey, 'known');
    for (const queryKey of stale) void cache.invalidateQueries({ queryKey });
    expect(keys.map((queryKey) => cache.getQueryState(queryKey)?.isInvalidated)).toEqual([names, stock, stock]);
    cache.clear();
  },
);

test.each(WRITES)('after %s the insights are made anew', (_, stale) => {
  const cache = new QueryClient();
  const insights = [...queryKeys.organization.insights(11), 'overview', STORE, 30];
  cache.setQueryData(insights, 'known');
  for (const queryKey of stale) void cache.invalidateQueries({ queryKey });
  expect(cache.getQueryState(insights)?.isInvalidated).toBe(true);
  cache.clear();
});
