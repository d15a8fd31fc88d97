import type { QueryClient, QueryFilters } from '@tanstack/react-query';

/**
 * Has what was touched read anew: at once where it is shown, else when it is opened. Answers that are still on their way
 * may be from before, so that those reads begin again; whoever waits for one gets the new answer.
 */
export function renew(cache: QueryClient, touched: QueryFilters) {
  const running = cache.getQueryCache().findAll({ ...touched, fetchStatus: 'fetching' });
  for (const query of running) void query.cancel({ silent: true });
  void cache.invalidateQueries(touched);
  for (const query of running) query.fetch().catch(() => undefined);
}
