import type { PostalAddress } from '@/records/person';
import type { StoreSettings } from '@/records/store';
import type { Collection } from '../core/collection';

export interface StoreRow {
  id: number;
  organization: number;
  name: string;
  type: string;
  categories: string[];
  about: string;
  banner: string | null;
  phone1: string;
  phone2: string;
  address: PostalAddress;
  latitude: number | null;
  longitude: number | null;
  geofence_radius_m: number;
  clock_in_grace_minutes: number;
  attendance_enabled: boolean;
  timezone: string;
  weekly_hours: Record<string, unknown>;
  is_active: boolean;
  settings: Omit<StoreSettings, 'receipt_verification_url_configured'>;
}

declare module '../core/data' {
  interface Collections {
    stores: Collection<StoreRow>;
  }
  interface PathRowsInStore {
    store: StoreRow;
  }
}
