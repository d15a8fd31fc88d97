import type { NamedRef, Person } from './person';
import type { MembershipRole } from './user';

export type InvitationStatus = 'pending' | 'accepted' | 'declined' | 'expired';

/** An invitation to an organization, for the invited user and for the organization. */
export interface MembershipInvitation {
  id: number;
  status?: InvitationStatus | null;
  role?: MembershipRole | null;
  org?: NamedRef | null;
  organization?: NamedRef | null;
  organization_name?: string | null;
  email?: string | null;
  invitee_email?: string | null;
  invited_email?: string | null;
  user?: Partial<Person> | null;
  created_at?: string | null;
  /** Missing if the invitation doesn't expire. */
  expires_at?: string | null;
  note?: string | null;
  stores?: NamedRef[] | null;
  responsibilities?: { id?: number | null; name: string }[] | null;
  invited_by?: Partial<Person> | null;
}

export interface InvitationRequest {
  email: string;
  role_id: number;
  stores: number[];
  note: string;
  responsibility_ids: number[];
}

/** The steps of the onboarding that a new member has finished. */
export interface MemberOnboardingStatus {
  organization_name?: string | null;
  role?: MembershipRole | null;
  policies_accepted_at?: string | null;
  completed_at?: string | null;
  is_complete?: boolean | null;
  stores?: { name: string }[] | null;
  responsibilities?: { name: string }[] | null;
}
