import { useLocalAuth } from '@/core/session/auth-context';
import type { AuthUser } from '@/records/user';

/**
 * For a place to work in, which the user's record shows for as long as it is there. A failure does not mean that it
 * still is: the answer may have got lost, or an earlier call or another phone may have deleted it.
 */
export function useCheckedDeletion() {
  const { refetchUser } = useLocalAuth();
  return async (deletion: Promise<unknown>, isThere: (user: AuthUser) => boolean): Promise<void> => {
    try {
      await deletion;
    } catch (error) {
      const user = await refetchUser().catch(() => null);
      if (!user || isThere(user)) throw error;
    }
  };
}
