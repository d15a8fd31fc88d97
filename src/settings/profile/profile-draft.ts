import type { MediaValue, UploadFile } from '@/records/upload';
import type { AuthUser } from '@/records/user';
import type { ProfileChanges } from './use-profile-update';

export interface ProfileDraft {
  first_name: string;
  last_name: string;
  display_name: string;
  email: string;
  phone: string;
  photo?: MediaValue | null;
  address: { state: string; city: string; street: string };
}

export function profileDraftOf({ address, ...user }: AuthUser): ProfileDraft {
  return {
    first_name: user.first_name ?? '',
    last_name: user.last_name ?? '',
    display_name: user.display_name ?? '',
    email: user.email ?? '',
    phone: user.phone ?? '',
    photo: user.photo,
    address: { state: address?.state ?? '', city: address?.city ?? '', street: address?.street ?? '' },
  };
}

export const isNewPhoto = (photo: ProfileDraft['photo']): photo is UploadFile =>
  typeof photo === 'object' && photo !== null;

export type ProfilePart = 'photo' | 'name' | 'display_name' | 'phone' | 'location';

/** What is changed together: its sheet's title, what a save sends of it, and what the user then reads. */
export const PROFILE_PARTS: Record<
  ProfilePart,
  { title: string; saved: string; changes: (draft: ProfileDraft) => ProfileChanges }
> = {
  photo: {
    title: 'Edit Profile Photo',
    saved: 'Profile photo updated',
    changes: ({ photo }) => ({ photo: isNewPhoto(photo) ? photo : undefined }),
  },
  name: {
    title: 'Edit Full Name',
    saved: 'Name updated',
    changes: ({ first_name, last_name }) => ({ first_name, last_name }),
  },
  display_name: {
    title: 'Edit Display Name',
    saved: 'Display name updated',
    changes: ({ display_name }) => ({ display_name }),
  },
  phone: { title: 'Edit Phone Number', saved: 'Phone number updated', changes: ({ phone }) => ({ phone }) },
  location: { title: 'Edit Location', saved: 'Location updated', changes: ({ address }) => ({ address }) },
};
