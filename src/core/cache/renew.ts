import type { QueryClient, QueryFilters } from '@tanstack/react-query';

/**
 * Reloads the queries that a write has changed: at once if a page shows them, else when one opens. Running reads start
 * again, since their answer may be older than the write.
 */
export function renew(cache: QueryClient, touched: QueryFilters) {
  const running = cache.getQueryCache().findAll({ ...touched, fetchStatus: 'fetching' });
  for (const query of running) void query.cancel({ silent: true });
  void cache.invalidateQueries(touched);
  for (const query of running) query.fetch().catch(() => undefined);
}
