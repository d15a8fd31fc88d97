import type { AppDisplayPreferences } from '@/records/app-settings';
import type { PostalAddress } from '@/records/person';
import type { SignupIntent } from '@/records/user';
import type { Collection } from '../core/collection';

export interface UserRow {
  id: number;
  email: string;
  first_name: string;
  last_name: string;
  display_name: string;
  phone: string;
  photo: string | null;
  date_joined: string;
  address: PostalAddress;
  onboarding_intent: SignupIntent | null;
  /** Where the user works now. */
  organization: number | null;
  store: number | null;
}

export interface SessionRow {
  id: number;
  user: number;
  /** The id of the sign-in service's session. */
  sign_in_session: string;
  /** The newest token last. Older ones stay valid, since calls that were sent together bring the same one. */
  tokens: { token: string; issued_at: number }[];
  device_id: string;
  device_name: string;
  device_model: string;
  location: string;
  user_agent: string;
  created_at: string;
  last_seen_at: string;
  expires_at: string;
  ended_at: string | null;
}

export interface AppSettingsRow extends AppDisplayPreferences {
  id: number;
  user: number;
}

declare module '../core/data' {
  interface Collections {
    users: Collection<UserRow>;
    sessions: Collection<SessionRow>;
    appSettings: Collection<AppSettingsRow>;
  }
  interface PathRows {
    account: UserRow;
    device: SessionRow;
  }
}
