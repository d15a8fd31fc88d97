import { isOffline, pingServer } from '@/core/alerts/connectivity';
import { purgeAllTenantState } from '@/core/cache/query-cache';
import { queryKeys } from '@/core/cache/query-keys';
import { clearCachedUser } from '@/core/session/cached-user';
import { withTimeLimit } from '@/core/with-time-limit';
import { queryClient } from './root-layout';

/** A record that takes longer comes to its page later. */
const LIMIT_MS = 3000;

/**
 * Before what failed is drawn again: the records may be why, and a restart keeps some of them. While the backend doesn't
 * answer they stay, or the till would lose its lists. What other open pages show is asked for anew, but stays until then:
 * a form would lose what was entered. Nothing else goes: the session, carts, drafts and the keys of requests have no
 * other copy.
 */
export async function dropLoaded({ andUser = false } = {}): Promise<void> {
  if (isOffline() || !(await pingServer())) return;
  const among = queryClient.getQueryCache().findAll({ type: 'inactive' });
  await purgeAllTenantState(queryClient, { keepAuth: true, among }).catch(console.warn);
  if (!andUser) {
    await withTimeLimit(queryClient.refetchQueries({ type: 'active' }), LIMIT_MS).catch(() => undefined);
    return;
  }
  queryClient.removeQueries({ queryKey: queryKeys.auth.index });
  await clearCachedUser();
}
