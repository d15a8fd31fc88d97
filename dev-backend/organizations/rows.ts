import type { InvitationStatus } from '@/records/invitation';
import type { MembershipStatus, OrganizationRole, OrganizationSettings } from '@/records/organization';
import type { ReceiptTemplate } from '@/records/receipt-template';
import type { Collection } from '../core/collection';

export interface OrganizationRow {
  id: number;
  name: string;
  slug: string;
  logo: string | null;
  email: string;
  phone: string;
  brand_color: string;
  country: string;
  state: string;
  city: string;
  currency: string;
  timezone: string;
  settings: { [Rule in keyof OrganizationSettings]-?: NonNullable<OrganizationSettings[Rule]> };
  /** The referral profile of the affiliate who referred this business. */
  referrer: number | null;
  referral_source: string;
  created_at: string;
}

export interface RoleRow extends Omit<OrganizationRole, 'member_count'> {
  organization: number;
}

export interface MembershipRow {
  id: number;
  organization: number;
  user: number;
  role: number;
  status: MembershipStatus;
  joined_at: string;
  /** The last day, by the business's calendar, on which the member works there. */
  last_day: string | null;
  ended_at: string | null;
  responsibilities: number[];
  /** The set-up steps of a member who joined by invitation. */
  set_up: {
    required: boolean;
    policies_accepted_at: string | null;
    profile_confirmed: boolean;
    completed_at: string | null;
  };
}

/** The id under which the organization's member list shows a membership. */
interface MemberProfileRow {
  id: number;
  membership: number;
}

/** Assigns a member to a store. The store's member list shows this id. */
export interface StoreMemberRow {
  id: number;
  store: number;
  membership: number;
}

export interface EmploymentEventRow {
  id: number;
  membership: number;
  event_type:
    | 'joined'
    | 'role_changed'
    | 'stores_changed'
    | 'suspended'
    | 'restored'
    | 'asked_to_leave'
    | 'last_day_set'
    | 'left';
  from_role?: string;
  to_role?: string;
  actor: number | null;
  created_at: string;
}

export interface ResponsibilityRow {
  id: number;
  organization: number;
  name: string;
  description: string;
}

export interface InvitationRow {
  id: number;
  organization: number;
  email: string;
  role: number;
  stores: number[];
  responsibilities: number[];
  note: string;
  status: InvitationStatus;
  created_at: string;
  expires_at: string;
  invited_by: number;
}

export interface ActivityRow {
  id: number;
  organization: number;
  store: number | null;
  user: number;
  action: string;
  description: string;
  created_at: string;
}

export interface ReceiptTemplateRow extends ReceiptTemplate {
  organization: number;
}

declare module '../core/data' {
  interface Collections {
    organizations: Collection<OrganizationRow>;
    members: Collection<MembershipRow>;
    memberProfiles: Collection<MemberProfileRow>;
    storeMembers: Collection<StoreMemberRow>;
    employmentEvents: Collection<EmploymentEventRow>;
    roles: Collection<RoleRow>;
    responsibilities: Collection<ResponsibilityRow>;
    invitations: Collection<InvitationRow>;
    receiptTemplates: Collection<ReceiptTemplateRow>;
    activities: Collection<ActivityRow>;
  }
  interface PathRows {
    organization: OrganizationRow;
    member: MembershipRow;
    memberProfile: MemberProfileRow;
    role: RoleRow;
    invitation: InvitationRow;
    template: ReceiptTemplateRow;
  }
  interface PathRowsInStore {
    storeMember: StoreMemberRow;
  }
}
