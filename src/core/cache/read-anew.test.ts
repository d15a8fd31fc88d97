import { QueryClient } from '@tanstack/react-query';
import { readAnew } from './read-anew';

test.each([
  ['nothing', () => undefined, false],
  ['a write that has made it stale', (cache: QueryClient) => cache.invalidateQueries(), true],
  ['a newer answer', (cache: QueryClient) => cache.setQueryData(['sales'], 'newer'), true],
])('what was read is read once more where %s came in between', async (_, comeBetween, isStale) => {
  const cache = new QueryClient();
  cache.setQueryData(['sales'], 'known');
  const read = readAnew(cache, ['sales'], async () => {
    await comeBetween(cache);
    return 'read';
  });
  expect(await read).toBe('read');
  expect(cache.getQueryState(['sales'])).toMatchObject({ data: 'read', isInvalidated: isStale });
  cache.clear();
});
