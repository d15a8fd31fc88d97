import type { ReferralProfile } from './affiliate';
import type { CurrentOrganization } from './organization';
import type { PostalAddress } from './person';
import type { CurrentStore, ListedStore } from './store';

/**
 * "owner" and "partner" are leaders of an organization. Members with another role ("admin", "employee", "member" or one
 * of the organization's own) work in the stores assigned to them.
 */
export type MembershipRole = string;

/** The user's choice at sign-up: to own a business, to join one, or to refer others. */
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
  /** Other names of `current_org` and `current_store`. The app only reads their permissions. */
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
  /** The user at the sign-in service. Added by the app; never sent or stored. */
  clerk?: unknown;
}

/** A device on which the user is signed in. */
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
