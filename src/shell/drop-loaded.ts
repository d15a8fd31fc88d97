import { isOffline, pingServer } from '@/core/alerts/connectivity';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { clearCachedUser } from '@/core/session/cached-user';
import { queryClient } from './root-layout';

/**
 * Before what failed is drawn again: the records may be why, and a restart keeps some of them. While the backend doesn't
 * answer they stay, or the till would lose its lists. Nothing else goes: the session, carts, drafts and the keys of
 * requests have no other copy.
 */
export async function dropLoaded({ andUser = false } = {}): Promise<void> {
  if (isOffline() || !(await pingServer())) return;
  await purgeAllTenantState(queryClient, { keepAuth: true }).catch(console.warn);
  if (!andUser) return;
  queryClient.removeQueries({ queryKey: queryKeys.auth.index });
  await clearCachedUser();
}
