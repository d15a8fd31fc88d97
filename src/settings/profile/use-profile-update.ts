import { isSubsetDeep } from '@/core/formats/lists';
import { readsAlike } from '@/core/formats/reads-alike';
import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import type { UploadFile } from '@/records/upload';
import type { AuthUser } from '@/records/user';
import { useCheckedChange } from '../use-checked-change';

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
    // A photo gets another name once it is stored.
    const isSaved = (now: AuthUser) =>
      (!photo || !readsAlike(now.photo, user.photo)) &&
      Object.entries(texts).every(([field, value]) => isSubsetDeep(value, now[field as keyof AuthUser]));
    await checked(update.mutateAsync({ id: user.id, data }), isSaved);
  };
}
