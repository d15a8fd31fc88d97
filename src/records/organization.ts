import type { ActivityEntry } from './activity';
import type { Contact, NamedRef, Person } from './person';
import type { Sale } from './sale';
import type { FinalReceiptMode, ListedStore } from './store';
import type { MediaValue } from './upload';
import type { MembershipRole } from './user';

export type MembershipStatus = 'active' | 'pending' | 'suspended' | 'rejected' | 'inactive' | 'resigning';

/** The policies of an organization. */
export interface OrganizationSettings {
  track_activities?: boolean | null;
  auto_cleanup_old_sales?: boolean | null;
  sales_retention_days?: number | null;
  expiry_warning_threshold?: number | null;
  expiry_critical_threshold?: number | null;
  receipt_verification_base_url?: string | null;
  default_receipt_generation_enabled?: boolean | null;
  default_final_receipt_mode?: FinalReceiptMode | null;
  require_expense_approval?: boolean | null;
  auto_record_inventory_expenses?: boolean | null;
}

interface OrganizationStats {
  sales_today?: number | null;
  sales_week?: number | null;
  sales_month?: number | null;
  total_products?: number | null;
}

export interface Organization {
  id: number;
  name: string;
  slug?: string | null;
  logo?: MediaValue | null;
  email?: string | null;
  phone?: string | null;
  /** "Teal" or "#4b0082". */
  brand_color?: string | null;
  country?: string | null;
  state?: string | null;
  city?: string | null;
  currency?: string | null;
  timezone?: string | null;
  stores?: ListedStore[] | null;
  stats?: OrganizationStats | null;
  settings?: OrganizationSettings | null;
  referrer_code?: string | null;
  referral_source?: string | null;
}

/** The organization in which a user works, with their role and permissions. */
export interface CurrentOrganization extends Organization {
  role?: MembershipRole | null;
  membership_status?: MembershipStatus | null;
  permissions?: string[] | null;
  assigned_stores?: ListedStore[] | null;
}

/** A duty that an organization gives to members, such as "Open the till". */
export interface Responsibility {
  id: number;
  name: string;
  description?: string | null;
}

/** A member's responsibility, alone or inside a link: read it with `responsibilityId` and `responsibilityName`. */
export interface MemberResponsibility {
  id: number;
  name?: string | null;
  responsibility_id?: number | null;
  responsibility?: Partial<Responsibility> | null;
}

interface MemberStats {
  sales_today?: number | null;
  sales_month?: number | null;
  sales_year?: number | null;
  sales_total?: number | null;
}

/** A member of an organization or of a store. */
export interface OrganizationMember {
  /** For the link to the member's page. Calls that change a member take `resolveOrgMembershipId(member)`. */
  id: number;
  /** The id of the organization membership, in the member list of a store. */
  organization_member_id?: number | null;
  membership_id?: number | null;
  user: Contact;
  role: MembershipRole | { name: string };
  status?: MembershipStatus | null;
  joined_at?: string | null;
  assigned_stores?: ListedStore[] | null;
  permissions?: string[] | null;
  responsibilities?: MemberResponsibility[] | null;
  stats?: MemberStats | null;
  recent_sales?: Sale[] | null;
  recent_activities?: ActivityEntry[] | null;
}

export interface OrganizationRole {
  id: number;
  name: string;
  permissions: string[];
  /** The role of the owner. It has all permissions and can't be changed. */
  locked: boolean;
  /** A built-in role. It can't be renamed or deleted. */
  is_seeded: boolean;
  member_count?: number | null;
}

/** The permissions of a module. */
export interface PermissionCatalogGroup {
  module: string;
  permissions: { key: string; description: string }[];
}

export interface SlugAvailability {
  available: boolean;
  /** Only if the handle is taken. */
  suggestedSlug?: string | null;
}

/** A return that waits for a manager's decision. */
export interface PendingSaleReturn {
  id: number;
  sale: { id: number; title?: string | null; sale_ref?: string | null };
  store: NamedRef;
  created_at: string;
  quantity: number;
  return_conditions?: string[] | null;
  created_by?: Person | null;
  note?: string | null;
}

/** An expense that waits for a manager's decision. */
export interface PendingExpense {
  id: number;
  title: string;
  /** Missing if the expense is for all stores. */
  store: { name: string } | null;
  created_at: string;
  amount: number | string;
  currency?: string | null;
  category?: string | null;
  vendor?: string | null;
  created_by?: Person | null;
  note?: string | null;
}

export interface OrganizationApprovals {
  sale_returns: PendingSaleReturn[];
  expenses: PendingExpense[];
  counts: { total: number; sale_returns: number; expenses: number };
}
