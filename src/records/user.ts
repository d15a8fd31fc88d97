import type { ReferralProfile } from './affiliate';
import type { CurrentOrganization } from './organization';
import type { PostalAddress } from './person';
import type { CurrentStore, ListedStore } from './store';

/**
 * "owner" and "partner" lead an organization; every other role ("admin", "employee", "member" or one that the
 * organization named itself) works in the stores it is assigned to.
 */
export type MembershipRole = string;

/** The path that a user chose when signing up. */
export type SignupIntent = 'owner' | 'join' | 'affiliate';

export interface AuthUser {
  id: number;
  first_name?: string | null;
  last_name?: string | null;
  display_name?: string | null;
  email?: string | null;
  phone?: string | null;
  photo?: string | null;
  date_joined?: string | null;
  address?: PostalAddress | null;
  role?: MembershipRole | null;
  current_org?: CurrentOrganization | null;
  current_store?: CurrentStore | null;
  /** The same two under their other names; only their permissions are read. */
  active_org?: Partial<CurrentOrganization> | null;
  active_store?: Partial<CurrentStore> | null;
  assigned_stores?: ListedStore[] | null;
  permissions?: string[] | null;
  store_permissions?: string[] | Record<string, string[]> | null;
  onboarding_intent?: SignupIntent | null;
  member_onboarding_required?: boolean | null;
  /** False marks an activated affiliate. */
  is_referrable?: boolean | null;
  referral_profile?: Partial<ReferralProfile> | null;
  /** The sign-in service's own user, added on the device: never sent and never stored. */
  clerk?: unknown;
}

/** One device on which the user is signed in. */
export interface AuthSession {
  id: number | string;
  device_info?: {
    device_name?: string | null;
    device_model?: string | null;
    location?: string | null;
    user_agent?: string | null;
  } | null;
  is_current?: boolean | null;
  current?: boolean | null;
  is_current_session?: boolean | null;
  last_seen_at?: string | null;
  last_seen?: string | null;
  last_activity?: string | null;
  updated_at?: string | null;
  created_at?: string | null;
}
