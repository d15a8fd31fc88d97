import { storeApi } from './api';

test('a store with several pages of products shows them all', async () => {
  const pages = [[1, 2], [3, 4], [5]].map((ids) => ids.map((id) => ({ id })));
  globalThis.fetch = jest.fn(async (url) => {
    const page = Number(new URL(String(url)).searchParams.get('page') ?? 1);
    const next = page < pages.length ? `http://backend.test/api/stores/7/products/?limit=100&page=${page + 1}` : null;
    return Response.json({ results: pages[page - 1], next, previous: null, count: 5 });
  });
  const { results, next } = await storeApi.products(7);
  expect(results.map(({ id }) => id)).toEqual([1, 2, 3, 4, 5]);
  expect(next).toBeNull();
});
