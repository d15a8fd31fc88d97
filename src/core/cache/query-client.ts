import { createAsyncStoragePersister } from '@tanstack/query-async-storage-persister';
import { type Query, QueryClient } from '@tanstack/react-query';
import { QUERY_CACHE_STORAGE_KEY } from '@/core/storage/storage';
import { keyValueStore } from '@/device/key-value-store';
import { shouldPersistQuery, shouldRetryQuery } from './query-cache';

/**
 * The query gate decides when calls may go out, so the library never holds one back by itself: a write made without
 * a connection fails at once instead of being sent at some later time.
 */
export function createQueryClient() {
  return new QueryClient({
    defaultOptions: {
      queries: {
        retry: shouldRetryQuery,
        staleTime: 300_000,
        refetchOnWindowFocus: false,
        networkMode: 'always',
      },
      mutations: { networkMode: 'always' },
    },
  });
}

export const persistOptions = {
  persister: createAsyncStoragePersister({
    key: QUERY_CACHE_STORAGE_KEY,
    storage: {
      getItem: keyValueStore.get,
      setItem: keyValueStore.set,
      removeItem: keyValueStore.remove,
    },
  }),
  dehydrateOptions: {
    // One query kept in its first load would make the next start discard the whole copy.
    shouldDehydrateQuery: (query: Query) => query.state.status !== 'pending' && shouldPersistQuery(query.queryKey),
    // Inputs of writes can hold secrets, and must never be sent by a later start.
    shouldDehydrateMutation: () => false,
  },
};
