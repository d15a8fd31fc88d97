import { isSubsetDeep } from '@/core/formats/lists';
import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import { useCheckedChange } from '@/old/use-checked-change';
import type { UploadFile } from '@/records/upload';
import type { AuthUser } from '@/records/user';

export type ProfileChanges = Partial<
  Pick<AuthUser, 'first_name' | 'last_name' | 'display_name' | 'phone' | 'address'>
> & {
  /** Only a new one is sent. */
  photo?: UploadFile;
};

/** Saves some fields of the user's own record. */
export function useProfileUpdate() {
  const { user } = useLocalAuth();
  const update = useUserUpdate();
  const checked = useCheckedChange();
  return async (data: ProfileChanges): Promise<void> => {
    if (!user) return;
    const { photo, ...texts } = data;
    const isSaved = (now: AuthUser) =>
      Object.entries(texts).every(([field, value]) => isSubsetDeep(value, now[field as keyof AuthUser]));
    const change = update.mutateAsync({ id: user.id, data });
    // A photo gets another name once it is stored: nobody can tell whose it is.
    await (photo ? change : checked(change, isSaved));
  };
}
