import { type Query, type QueryKey, useIsFetching, useQueryClient } from '@tanstack/react-query';
import type { Refresh } from './page';

/** Loading a query for the first time, or the next page of a list, is not a refresh. */
const isRenewed = ({ state }: Query) => state.data !== undefined && !state.fetchMeta?.fetchMore;

/**
 * Pull to refresh for a page whose parts have their own queries: reloads all queries under this key that are on screen.
 */
export function useRefresh(queryKey: QueryKey): Refresh {
  const cache = useQueryClient();
  return {
    refreshing: useIsFetching({ queryKey, type: 'active', predicate: isRenewed }) > 0,
    onRefresh: () => void cache.refetchQueries({ queryKey, type: 'active' }),
  };
}
