import { useEffect } from 'react';
import { itemsOf } from '@/pages/list-items';
import { useInfiniteProductsOnSale } from '@/stores/queries';
import { STOCK_FILTERS, type StockFilter } from './stock-filter';

/** The first page is small, since the seller waits for it. A filter needs all of them, so it takes them in bigger steps. */
const POS_SALE_PRODUCTS_PAGE_SIZE = 20;
const FILTER_PAGE_SIZE = 100;

/** The store's variants, of which the filter shows some. It looks at every one, so their pages follow by themselves. */
export function useTillList(storeId: number, filter: StockFilter) {
  const needsAll = filter !== 'all';
  // They are called products, but each row is a variant.
  const list = useInfiniteProductsOnSale(storeId, needsAll ? FILTER_PAGE_SIZE : POS_SALE_PRODUCTS_PAGE_SIZE);
  const { data, hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = list;

  const isIncomplete = needsAll && hasNextPage;
  useEffect(() => {
    if (isIncomplete && !isFetching && !isFetchNextPageError) void fetchNextPage({ cancelRefetch: false });
  }, [isIncomplete, isFetching, isFetchNextPageError, fetchNextPage]);

  const { shows } = STOCK_FILTERS.find(({ value }) => value === filter) ?? STOCK_FILTERS[0];
  const rows = data && itemsOf(data).filter(shows);
  // Before the last page is there, nobody can say that there is none.
  const isUndecided = isIncomplete && rows?.length === 0;
  return { ...list, data: isUndecided ? undefined : rows, hasNextPage: hasNextPage && !isUndecided };
}
