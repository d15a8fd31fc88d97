import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import type { UploadFile } from '@/records/upload';
import type { AuthUser } from '@/records/user';

export type ProfileChanges = Partial<
  Pick<AuthUser, 'first_name' | 'last_name' | 'display_name' | 'phone' | 'address'>
> & {
  /** Only a newly picked photo. */
  photo?: UploadFile;
};

/** Saves some fields of the user's own record. */
export function useProfileUpdate() {
  const { user } = useLocalAuth();
  const update = useUserUpdate();
  return async (data: ProfileChanges): Promise<void> => {
    if (user) await update.mutateAsync({ id: user.id, data });
  };
}
