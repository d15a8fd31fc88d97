import { isNoReply } from '@/core/requests/api-error';
import { useLocalAuth } from '@/core/session/auth-context';
import type { AuthUser } from '@/records/user';

/**
 * For changes of the user's own record: one that got no answer counts as made when the record shows it, and fails like
 * any other when it does not.
 */
export function useCheckedChange() {
  const { refetchUser } = useLocalAuth();
  return async (change: Promise<unknown>, isMade: (user: AuthUser) => boolean): Promise<void> => {
    try {
      await change;
    } catch (error) {
      const user = isNoReply(error) ? await refetchUser().catch(() => null) : null;
      if (!user || !isMade(user)) throw error;
    }
  };
}
