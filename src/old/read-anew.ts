import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { holdUser } from '@/old/caller';

/** Reads something right before a write that rests on it, and puts it on the pages that show it. */
export async function readAnew<Data>(cache: QueryClient, queryKey: QueryKey, read: () => Promise<Data>): Promise<Data> {
  const checkUser = holdUser();
  const changes = () => {
    const { dataUpdateCount, isInvalidated } = cache.getQueryState(queryKey) ?? {};
    return `${dataUpdateCount} ${isInvalidated}`;
  };
  const before = changes();
  const now = await read();
  // Nothing goes on for a user who has left.
  checkUser();
  const isOvertaken = changes() !== before;
  // An older answer may still be on its way.
  await cache.cancelQueries({ queryKey, exact: true });
  cache.setQueryData(queryKey, now);
  // Something was written while it was read, which may be missing in it.
  if (isOvertaken) void cache.invalidateQueries({ queryKey, exact: true });
  return now;
}
