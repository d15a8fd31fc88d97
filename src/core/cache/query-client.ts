import { createAsyncStoragePersister } from '@tanstack/query-async-storage-persister';
import { type Query, QueryClient } from '@tanstack/react-query';
import { QUERY_CACHE_STORAGE_KEY } from '@/core/storage/storage';
import { keyValueStore } from '@/device/key-value-store';
import { shouldPersistQuery, shouldRetryQuery } from './query-cache';

/**
 * `useAuthEnabled` decides when a query may run, so the library never pauses one. A write without a connection fails at
 * once instead of being sent later.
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
    // A query stored while it loads would make the next start discard the whole copy.
    shouldDehydrateQuery: (query: Query) => query.state.status !== 'pending' && shouldPersistQuery(query.queryKey),
    // Writes are not stored: their input can hold secrets, and the next start must not send them again.
    shouldDehydrateMutation: () => false,
  },
};
