import type { NamedRef, Person } from './person';
import type { MembershipRole } from './user';

export type InvitationStatus = 'pending' | 'accepted' | 'declined' | 'expired';

/** An invitation to join an organization, as the invited user and the organization see it. */
export interface MembershipInvitation {
  id: number;
  status?: InvitationStatus;
  role?: MembershipRole;
  org?: NamedRef;
  organization?: NamedRef;
  organization_name?: string;
  email?: string;
  invitee_email?: string;
  invited_email?: string;
  user?: Partial<Person> | null;
  created_at?: string;
  /** None: the invitation doesn't expire. */
  expires_at?: string | null;
  note?: string;
  stores?: NamedRef[];
  responsibilities?: { id?: number; name: string }[];
  invited_by?: Partial<Person> | null;
}

export interface InvitationRequest {
  email: string;
  role_id: number;
  stores: number[];
  note: string;
  responsibility_ids: number[];
}

/** How far a new member has come with the set-up after joining. */
export interface MemberOnboardingStatus {
  organization_name?: string;
  role?: MembershipRole;
  policies_accepted_at?: string | null;
  completed_at?: string | null;
  is_complete?: boolean;
  stores?: { name: string }[];
  responsibilities?: { name: string }[];
}
