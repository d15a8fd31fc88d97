import { QueryClient, type QueryKey } from '@tanstack/react-query';
import { queryKeys } from './query-keys';
import {
  STALE_AFTER_CATALOGUE_CHANGE,
  STALE_AFTER_PRICE_CHANGE,
  staleAfterSale,
  staleAfterStockChange,
} from './stale-keys';

const STORE = 101;

test.each<[string, QueryKey[], boolean]>([
  ['a sale', staleAfterSale(STORE, 7), false],
  ['a delivery', staleAfterStockChange(STORE), false],
  ['a delivery to any store', staleAfterStockChange(), false],
  ['a new price', STALE_AFTER_PRICE_CHANGE, false],
  ['a new name', STALE_AFTER_CATALOGUE_CHANGE, true],
])(
  'after %s, the till and the insights are reloaded, and the catalogue only if names have changed',
  (_, stale, names) => {
    const cache = new QueryClient();
    const keys = [
      queryKeys.store.catalogue(STORE),
      queryKeys.store.productsSale(STORE),
      queryKeys.variant.posDetail(STORE, 5),
      [...queryKeys.organization.insights(11), 'overview', STORE, 30],
    ];
    for (const queryKey of keys) cache.setQueryData(queryKey, 'known');
    for (const queryKey of stale) void cache.invalidateQueries({ queryKey });
    expect(keys.map((queryKey) => cache.getQueryState(queryKey)?.isInvalidated)).toEqual([names, true, true, true]);
    cache.clear();
  },
);
