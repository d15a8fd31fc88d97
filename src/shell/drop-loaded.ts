import { isOffline } from '@/core/alerts/connectivity';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { clearCachedUser } from '@/core/session/cached-user';
import { queryClient } from './root-layout';

/**
 * Before a failed page is drawn again: forgets the loaded records, since one of them may be the reason. Those that other open pages
 * show stay, or a form there would lose what was typed. Offline all stay, since nothing could be loaded in their place.
 */
export async function dropLoaded({ andUser = false } = {}): Promise<void> {
  if (isOffline()) return;
  const among = queryClient.getQueryCache().findAll({ type: 'inactive' });
  await purgeAllTenantState(queryClient, { keepAuth: true, among }).catch(console.warn);
  if (!andUser) return;
  queryClient.removeQueries({ queryKey: queryKeys.auth.index });
  await clearCachedUser();
}
