import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { LeftError } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { setRequestOrganization } from '@/core/requests/session';
import { useLocalAuth } from '@/core/session/auth-context';
import { saveCachedUser } from '@/core/session/cached-user';
import { getUserScopedOrgStorageKey, removeStorage } from '@/core/storage/storage';
import type { Organization } from '@/records/organization';
import type { AuthUser } from '@/records/user';
import { orgApi } from '../api';
import { useOrg } from '../use-org';
import { checkedDeletion } from './checked-deletion';
import { cleanupDeletedOrganization } from './local-cleanup';

const logFailure = (error: unknown) =>
  console.warn('[organizations] After a deletion:', error instanceof Error ? error.message : error);

/** Deletes an organization and leads its user out of it. Fails only where it may still be there. */
export function useCompleteOrgDelete() {
  const cache = useQueryClient();
  const router = useRouter();
  const { refetchUser } = useLocalAuth();
  const { deleteOrg } = useOrg();

  async function isThere(orgId: number) {
    // The user may have moved, for which another phone is enough. No call may name a place that is gone.
    const { current_org } = await refetchUser();
    setRequestOrganization(current_org?.id ?? null);
    return (await orgApi.list()).some(({ id }) => id === orgId);
  }

  /** Without an answer, all that is known of the user's place is that it is no longer this one. */
  async function forgetPlace() {
    const user = cache.getQueryData<AuthUser>(queryKeys.auth.index);
    if (!user) return;
    const homeless = { ...user, role: undefined, current_org: null, current_store: null };
    cache.setQueryData(queryKeys.auth.index, homeless);
    void cache.invalidateQueries({ queryKey: queryKeys.auth.index, exact: true });
    await Promise.all([
      saveCachedUser(homeless),
      ...['currentOrgId', getUserScopedOrgStorageKey(user.id)].map(removeStorage),
    ]);
  }

  return async ({ id, name, stores }: Organization, reauthToken: string): Promise<void> => {
    const deletion = deleteOrg(id, { confirmation: name.trim(), reauthToken });
    await checkedDeletion(deletion, () => isThere(id));
    const storeIds = (stores ?? []).map((store) => store.id);
    await cleanupDeletedOrganization(id, storeIds).catch(logFailure);
    await refetchUser().catch((error) => {
      if (error instanceof LeftError) throw error;
      logFailure(error);
      return forgetPlace();
    });
    // Not before the screens know the new record: the start page would lead into the old place.
    await new Promise((resolve) => setTimeout(resolve));
    router.replace('/');
  };
}
