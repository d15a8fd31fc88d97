import { useQueryClient } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { POS_SALE_PRODUCTS_PAGE_SIZE, queryKeys } from '@/core/cache/query-keys';
import { useRestOfPages } from '@/core/query-hooks';
import { itemsOf } from '@/pages/list-items';
import { useInfiniteProductsOnSale } from '@/stores/queries';
import { STOCK_FILTERS, type StockFilter } from './stock-filter';

/** A filter has to see every variant, so it takes them in bigger steps. */
const FILTER_PAGE_SIZE = 100;

/** The store's variants, of which the filter shows some. Its pages follow by themselves until one fails. */
export function useTillList(storeId: number, filter: StockFilter) {
  const cache = useQueryClient();
  const isFiltered = filter !== 'all';
  // They are called products, but each row is a variant.
  const pageSize = isFiltered ? FILTER_PAGE_SIZE : POS_SALE_PRODUCTS_PAGE_SIZE;
  // The tab stays open all day: whoever comes back to it sees what there is by now.
  const list = useInfiniteProductsOnSale(storeId, pageSize, '', { enabled: useIsFocused() });
  const { data, hasNextPage, isFetching, isPlaceholderData } = list;
  const isGrowing = useRestOfPages(list, isFiltered);

  const { shows } = STOCK_FILTERS.find(({ value }) => value === filter) ?? STOCK_FILTERS[0];
  const rows = data && itemsOf(data).filter(shows);
  // Nobody can say that there is none before every page has been looked through.
  const isUndecided = isFiltered && rows?.length === 0 && (hasNextPage || isPlaceholderData);
  return {
    ...list,
    data: isUndecided ? undefined : rows,
    hasNextPage: hasNextPage && !isUndecided,
    // Its next page is on its way, so that nobody else asks for that.
    isFetching: isFetching || isGrowing,
    isFetchingNextPage: list.isFetchingNextPage || isGrowing,
    refetch: () => {
      // What the search looks through as well.
      void cache.invalidateQueries({ queryKey: queryKeys.store.catalogue(storeId) });
      return list.refetch();
    },
  };
}
