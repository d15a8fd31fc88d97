import type { ActivityEntry } from './activity';
import type { Contact, NamedRef, Person } from './person';
import type { Sale } from './sale';
import type { FinalReceiptMode, StoreRecord } from './store';
import type { MediaValue } from './upload';
import type { MembershipRole } from './user';

export type MembershipStatus = 'active' | 'pending' | 'suspended' | 'rejected' | 'inactive' | 'resigning';

/** The policies of an organization. */
export interface OrganizationSettings {
  track_activities: boolean;
  auto_cleanup_old_sales: boolean;
  sales_retention_days: number;
  expiry_warning_threshold: number;
  expiry_critical_threshold: number;
  receipt_verification_base_url: string;
  default_receipt_generation_enabled: boolean;
  default_final_receipt_mode: FinalReceiptMode;
  require_expense_approval: boolean;
  auto_record_inventory_expenses: boolean;
}

export interface OrganizationStats {
  sales_today?: number;
  sales_week?: number;
  sales_month?: number;
  total_products?: number;
}

export interface Organization {
  id: number;
  name: string;
  slug?: string;
  logo?: MediaValue | null;
  email?: string;
  phone?: string;
  /** A colour's name or its code. */
  brand_color?: string;
  country?: string;
  state?: string;
  city?: string;
  currency?: string;
  timezone?: string;
  stores?: StoreRecord[];
  stats?: OrganizationStats;
  settings?: Partial<OrganizationSettings>;
  referrer_code?: string;
  referral_source?: string;
}

/** The organization a user works in, with the user's own standing there. */
export interface CurrentOrganization extends Organization {
  role?: MembershipRole;
  membership_status?: MembershipStatus;
  permissions?: string[];
  assigned_stores?: StoreRecord[];
}

/** A named duty of an organization. */
export interface Responsibility {
  id: number;
  name: string;
  description?: string;
}

export interface ResponsibilityLink {
  responsibility_id: number;
  responsibility: Responsibility;
}

/** A duty that a member has, as one of the forms in which it comes. */
export type MemberResponsibility = Responsibility | ResponsibilityLink;

/** One user's membership in an organization. */
export interface OrganizationMember {
  id: number;
  /** The membership's id where the record comes from a store's member list. */
  organization_member_id?: number;
  membership_id?: number;
  user: Contact;
  role: MembershipRole | { name: string };
  status?: MembershipStatus;
  joined_at?: string;
  assigned_stores?: StoreRecord[];
  permissions?: string[];
  responsibilities?: MemberResponsibility[];
  stats?: { sales_today?: number; sales_month?: number; sales_year?: number; sales_total?: number };
  recent_sales?: Sale[];
  recent_activities?: ActivityEntry[];
}

export interface OrganizationRole {
  id: number;
  name: string;
  permissions: string[];
  /** The owner's role: it may do everything and can't be changed. */
  locked: boolean;
  /** A built-in role: it keeps its name and can't be deleted. */
  is_seeded: boolean;
  member_count?: number;
}

/** The permissions of one module that a role can grant. */
export interface PermissionCatalogGroup {
  module: string;
  permissions: { key: string; description: string }[];
}

export interface SlugAvailability {
  available: boolean;
  /** Only where the handle is taken. */
  suggestedSlug?: string;
}

/** A return that waits for a manager's decision. */
export interface PendingSaleReturn {
  id: number;
  sale: { id: number; title?: string; sale_ref?: string };
  store: NamedRef;
  created_at: string;
  quantity: number;
  return_conditions?: string[];
  created_by?: Person | null;
  note?: string;
}

/** An expense that waits for a manager's decision. */
export interface PendingExpense {
  id: number;
  title: string;
  /** None: the expense is for all stores. */
  store: { name: string } | null;
  created_at: string;
  amount: number | string;
  currency?: string;
  category?: string;
  vendor?: string;
  created_by?: Person | null;
  note?: string;
}

export interface OrganizationApprovals {
  sale_returns: PendingSaleReturn[];
  expenses: PendingExpense[];
  counts: { total: number; sale_returns: number; expenses: number };
}
