import { isOffline } from '@/core/alerts/connectivity';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { clearCachedUser } from '@/core/session/cached-user';
import { queryClient } from './root-layout';

/**
 * Removes the loaded records before a failed page renders again, since one of them may be the reason. Records of other
 * open pages are only loaded anew, or their forms would lose what was typed. Without a connection all records stay, because they could
 * not be loaded again.
 */
export async function dropLoaded({ andUser = false } = {}): Promise<void> {
  if (isOffline()) return;
  const among = queryClient.getQueryCache().findAll({ type: 'inactive' });
  await purgeAllTenantState(queryClient, { keepAuth: true, among }).catch(console.warn);
  if (!andUser) return queryClient.refetchQueries({ type: 'active' });
  queryClient.removeQueries({ queryKey: queryKeys.auth.index });
  await clearCachedUser();
}
