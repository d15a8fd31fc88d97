import { useLocalAuth } from '@/core/session/auth-context';
import { knownAsUndone } from '@/old/errors';
import { LeftError } from '@/old/report-failure';
import type { AuthUser } from '@/records/user';

/**
 * For changes of the user's own record: one that failed counts as made when the record shows it. It may have got no
 * answer, or been refused because an earlier try, which got none, had done it.
 */
export function useCheckedChange() {
  const { refetchUser } = useLocalAuth();
  return async (change: Promise<unknown>, isMade: (user: AuthUser) => boolean): Promise<void> => {
    try {
      await change;
    } catch (error) {
      if (error instanceof LeftError) throw error;
      const user = await refetchUser().catch(() => null);
      if (!user) throw error;
      if (!isMade(user)) throw knownAsUndone(error);
    }
  };
}
