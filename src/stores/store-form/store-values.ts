import { isLocalUpload } from '@/core/formats/form-data';
import type { PostalAddress } from '@/records/person';
import type { StoreRecord } from '@/records/store';
import type { MediaValue } from '@/records/upload';

export interface StoreValues {
  name: string;
  banner: MediaValue | '';
  about: string;
  type: string;
  categories: string[];
  phone1: string;
  phone2: string;
  address: PostalAddress;
}

const RADIUS_M = 150;
const GRACE_MINUTES = 15;

/** The start values. The organization's country only selects the list of states, and is not saved. */
export function storeValues(store: StoreRecord | undefined, country = ''): StoreValues {
  const { state, city, street } = store?.address ?? {};
  return {
    name: store?.name ?? '',
    banner: store?.banner ?? '',
    about: store?.about ?? '',
    type: store?.type ?? '',
    categories: store?.categories ?? [],
    phone1: store?.phone1 ?? '',
    phone2: store?.phone2 ?? '',
    address: { country, state: state ?? '', city: city ?? '', street: street ?? '' },
  };
}

/** The record to save. Fields that the form doesn't show are sent unchanged. */
export function toStoreRecord(values: StoreValues, store: StoreRecord | undefined, organization: number) {
  const { name, banner, type, address, ...rest } = values;
  const part = (text?: string | null) => text?.trim() ?? '';
  return {
    ...rest,
    id: store?.id,
    name: name.trim(),
    type: type.trim(),
    address: { state: part(address.state), city: part(address.city), street: part(address.street) },
    latitude: store?.latitude ?? null,
    longitude: store?.longitude ?? null,
    geofence_radius_m: Math.trunc(store?.geofence_radius_m ?? 0) || RADIUS_M,
    clock_in_grace_minutes: Math.trunc(store?.clock_in_grace_minutes ?? 0) || GRACE_MINUTES,
    attendance_enabled: store?.attendance_enabled ?? false,
    timezone: store?.timezone ?? '',
    weekly_hours: store?.weekly_hours ?? {},
    organization,
    // Only a new picture is sent.
    ...(isLocalUpload(banner) && { banner }),
  };
}

const PICTURES = ['jpg', 'jpeg', 'png', 'gif'];

/** Checks the format of a newly picked picture. */
export function isBannerFile(banner: StoreValues['banner']): boolean {
  if (!isLocalUpload(banner)) return true;
  // In a browser the address has no file extension, but the name does.
  return PICTURES.includes((banner.name || banner.uri).split('.').at(-1)?.toLowerCase() ?? '');
}
