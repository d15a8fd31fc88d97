import { isLocalUpload } from '@/core/formats/form-data';
import type { MediaValue } from '@/records/upload';
import type { AuthUser } from '@/records/user';

export interface ProfileValues {
  first_name: string;
  last_name: string;
  display_name: string;
  phone: string;
  photo?: MediaValue | null;
}

export const profileValuesOf = (user: AuthUser | null): ProfileValues => ({
  first_name: user?.first_name ?? '',
  last_name: user?.last_name ?? '',
  display_name: user?.display_name ?? '',
  phone: user?.phone ?? '',
  photo: user?.photo,
});

export const PROFILE_NOT_SAVED = {
  title: 'Unable to save profile',
  message: "We couldn't save your profile. Please try again.",
};

/** The body of the update. Only a new photo is sent. */
export function profileUpdateOf({ first_name, last_name, display_name, phone, photo }: ProfileValues) {
  const firstName = first_name.trim();
  return {
    first_name: firstName,
    last_name: last_name.trim(),
    display_name: display_name.trim() || firstName,
    phone,
    photo: isLocalUpload(photo) ? photo : undefined,
  };
}

export const trimmed = <Fields extends Record<string, string>>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).map(([name, text]) => [name, text.trim()])) as Fields;
