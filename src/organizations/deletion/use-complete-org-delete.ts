import { useRouter } from 'expo-router';
import { useLocalAuth } from '@/core/session/auth-context';
import type { Organization } from '@/records/organization';
import { useOrg } from '../use-org';
import { cleanupDeletedOrganization } from './local-cleanup';

const logFailure = (error: unknown) =>
  console.warn('[organizations] After a deletion:', error instanceof Error ? error.message : error);

/** Deletes an organization and opens the start page. Failures after the deletion are only logged. */
export function useCompleteOrgDelete() {
  const router = useRouter();
  const { refetchUser } = useLocalAuth();
  const { deleteOrg } = useOrg();

  return async ({ id, name, stores }: Organization, reauthToken: string): Promise<void> => {
    await deleteOrg(id, { confirmation: name.trim(), reauthToken });
    const storeIds = (stores ?? []).map((store) => store.id);
    await cleanupDeletedOrganization(id, storeIds).catch(logFailure);
    await refetchUser().catch(logFailure);
    router.replace('/');
  };
}
