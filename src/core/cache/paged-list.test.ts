import { QueryClient } from '@tanstack/react-query';
import type { PaginatedPage } from '@/records/page';
import { showPage } from './paged-list';

test('a refresh shows its first page before the others have come, and loses no row meanwhile', async () => {
  const cache = new QueryClient();
  const queryKey = ['rows'];
  let ids = [4, 3, 2, 1];
  let arrival = Promise.resolve();
  const list = {
    queryKey,
    queryFn: async ({ pageParam }: { pageParam: number }) => {
      if (pageParam === 2) await arrival;
      const page: PaginatedPage<{ id: number }> = {
        results: ids.slice(pageParam * 2 - 2, pageParam * 2).map((id) => ({ id })),
        next: null,
        previous: null,
      };
      showPage(cache, queryKey, pageParam, page);
      return page;
    },
    initialPageParam: 1,
    getNextPageParam: (_: unknown, pages: unknown[]) => pages.length + 1,
  };
  await cache.fetchInfiniteQuery({ ...list, pages: 2 });
  const shown = () =>
    cache
      .getQueryData<{ pages: PaginatedPage<{ id: number }>[] }>(queryKey)
      ?.pages.map(({ results }) => results.map(({ id }) => id));
  expect(shown()).toEqual([
    [4, 3],
    [2, 1],
  ]);

  ids = [5, ...ids];
  let release = () => {};
  arrival = new Promise((resolve) => {
    release = resolve;
  });
  const refresh = cache.refetchQueries({ queryKey, type: 'all' });
  await new Promise(setImmediate);
  expect(shown()).toEqual([
    [5, 4, 3],
    [2, 1],
  ]);
  release();
  await refresh;
  expect(shown()).toEqual([
    [5, 4],
    [3, 2],
  ]);
  cache.clear();
});
