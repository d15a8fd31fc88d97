import type { ReferralProfile } from './affiliate';
import type { CurrentOrganization } from './organization';
import type { PostalAddress } from './person';
import type { StoreRecord } from './store';

/**
 * "owner" and "partner" lead an organization; every other role ("admin", "employee", "member" or one that the
 * organization named itself) works in the stores it is assigned to.
 */
export type MembershipRole = string;

/** The path that a user chose when signing up. */
export type SignupIntent = 'owner' | 'join' | 'affiliate';

export interface AuthUser {
  id: number;
  first_name?: string;
  last_name?: string;
  display_name?: string;
  email?: string;
  phone?: string;
  photo?: string | null;
  date_joined?: string;
  address?: PostalAddress | null;
  role?: MembershipRole;
  current_org?: CurrentOrganization | null;
  current_store?: StoreRecord | null;
  /** The same two under their other names; only their permissions are read. */
  active_org?: Partial<CurrentOrganization> | null;
  active_store?: Partial<StoreRecord> | null;
  assigned_stores?: StoreRecord[];
  permissions?: string[];
  store_permissions?: string[] | Record<string, string[]>;
  onboarding_intent?: SignupIntent | null;
  member_onboarding_required?: boolean;
  /** False marks an activated affiliate. */
  is_referrable?: boolean;
  referral_profile?: Partial<ReferralProfile> | null;
  /** The sign-in service's own user, added on the device: never sent and never stored. */
  clerk?: unknown;
}

/** One device on which the user is signed in. */
export interface AuthSession {
  id: number | string;
  device_info?: {
    device_name?: string;
    device_model?: string;
    location?: string;
    user_agent?: string;
  };
  is_current?: boolean;
  current?: boolean;
  is_current_session?: boolean;
  last_seen_at?: string;
  last_seen?: string;
  last_activity?: string;
  updated_at?: string;
  created_at?: string;
}
