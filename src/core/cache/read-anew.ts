import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { holdUser } from '@/core/requests/caller';

/** Reads something right before a write that rests on it, and puts it on the pages that show it. */
export async function readAnew<Data>(cache: QueryClient, queryKey: QueryKey, read: () => Promise<Data>): Promise<Data> {
  const checkUser = holdUser();
  const now = await read();
  // The next user of this phone gets nothing of it, and nothing is sent in their name.
  checkUser();
  // An older answer may still be on its way.
  await cache.cancelQueries({ queryKey, exact: true });
  cache.setQueryData(queryKey, now);
  return now;
}
