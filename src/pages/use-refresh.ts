import { type Query, type QueryKey, useIsFetching, useQueryClient } from '@tanstack/react-query';
import type { Refresh } from './page';

/** New to the screen, or the next rows of a list: neither is a renewal. */
const isRenewed = ({ state }: Query) => state.data !== undefined && !state.fetchMeta?.fetchMore;

/**
 * For a page whose parts load what they show by themselves: asks anew for whatever under this key is on the screen,
 * and for nothing that the user may not see.
 */
export function useRefresh(queryKey: QueryKey): Refresh {
  const cache = useQueryClient();
  return {
    refreshing: useIsFetching({ queryKey, type: 'active', predicate: isRenewed }) > 0,
    onRefresh: () => void cache.refetchQueries({ queryKey, type: 'active' }),
  };
}
