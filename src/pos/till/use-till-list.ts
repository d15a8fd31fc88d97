import { useQueryClient } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { queryKeys } from '@/core/cache/query-keys';
import { useRestOfPages } from '@/core/query-hooks';
import { itemsOf } from '@/pages/list-items';
import { useInfiniteProductsOnSale } from '@/stores/queries';
import { STOCK_FILTERS, type StockFilter } from './stock-filter';

const POS_SALE_PRODUCTS_PAGE_SIZE = 20;
/** A filter needs every variant, so it loads larger pages. */
const FILTER_PAGE_SIZE = 100;

/** The variants of a store that pass a stock filter. With a filter, all pages load one after the other until one fails. */
export function useTillList(storeId: number, filter: StockFilter) {
  const cache = useQueryClient();
  const isFiltered = filter !== 'all';
  // The endpoint speaks of products, but each row is a variant.
  const pageSize = isFiltered ? FILTER_PAGE_SIZE : POS_SALE_PRODUCTS_PAGE_SIZE;
  // The tab stays mounted all day: its list is read again when the seller comes back to it.
  const list = useInfiniteProductsOnSale(storeId, pageSize, '', { enabled: useIsFocused() });
  const { data, hasNextPage, isFetching, isPlaceholderData } = list;
  const isGrowing = useRestOfPages(list, isFiltered);

  const { shows } = STOCK_FILTERS.find(({ value }) => value === filter) ?? STOCK_FILTERS[0];
  const rows = data && itemsOf(data).filter(shows);
  // "None found" is only true once every page has been looked through.
  const isUndecided = isFiltered && rows?.length === 0 && (hasNextPage || isPlaceholderData);
  return {
    ...list,
    data: isUndecided ? undefined : rows,
    hasNextPage: hasNextPage && !isUndecided,
    // Keeps the page from asking for the next rows a second time.
    isFetching: isFetching || isGrowing,
    isFetchingNextPage: list.isFetchingNextPage || isGrowing,
    refetch: () => {
      // The search has a list of its own.
      void cache.invalidateQueries({ queryKey: queryKeys.store.catalogue(storeId) });
      return list.refetch();
    },
  };
}
