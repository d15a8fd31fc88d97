/*
 * Inserts the rows that make up a new organization or membership, and answers questions about
 * handles and referrers. createOrganization writes the organization first, then its roles, and
 * then its owner through addMember, which looks the role up by name and so needs the roles to be
 * there. The helpers for handles and referrers only read.
 */
import type { Data } from '../core/data';
import { builtInRoles } from '../core/permissions';
import { invalid } from '../core/refusal';
import { noteEmployment } from './employment';
import type { MembershipRow, OrganizationRow } from './rows';

export const defaultSettings: OrganizationRow['settings'] = {
  track_activities: true,
  auto_cleanup_old_sales: false,
  sales_retention_days: 1095,
  expiry_warning_threshold: 20,
  expiry_critical_threshold: 10,
  receipt_verification_base_url: '',
  default_receipt_generation_enabled: false,
  default_final_receipt_mode: 'manual',
  require_expense_approval: false,
  auto_record_inventory_expenses: false,
};

/**
 * A set-up with nothing left to do. addMember copies it, so members don't share one object.
 */
export const noSetUp: MembershipRow['set_up'] = {
  required: false,
  policies_accepted_at: null,
  profile_confirmed: false,
  completed_at: null,
};

/**
 * `except` is the id of an organization whose own row doesn't count, so it can keep its handle.
 * Case matters in the comparison.
 */
export function isHandleFree(data: Data, slug: string, except?: number): boolean {
  return !data.organizations.find((row) => row.slug === slug && row.id !== except);
}

export function requireFreeHandle(data: Data, slug: string, except?: number): void {
  if (!isHandleFree(data, slug, except)) throw invalid({ slug: 'This handle is already taken.' });
}

/**
 * Searches within one organization, because each has its own copies of the built-in roles. An
 * unknown name throws a plain Error.
 */
export function roleNamed(data: Data, organization: number, name: string): number {
  const role = data.roles.find((row) => row.organization === organization && row.name === name);
  if (!role) throw new Error(`Organization ${organization} has no role ${name}`);
  return role.id;
}

/** An organization with its built-in roles and its owner. */
export function createOrganization(
  data: Data,
  owner: number,
  values: Omit<OrganizationRow, 'id' | 'settings'> & { settings?: Partial<OrganizationRow['settings']> },
): OrganizationRow {
  // Given settings replace the defaults key by key.
  const organization = data.organizations.insert({ ...values, settings: { ...defaultSettings, ...values.settings } });
  for (const role of builtInRoles) {
    // The permissions are copied too, so editing one organization's role can't alter the built-in
    // list.
    data.roles.insert({ ...role, permissions: [...role.permissions], organization: organization.id, is_seeded: true });
  }
  addMember(data, organization.id, owner, 'owner', [], organization.created_at);
  return organization;
}

export function addMember(
  data: Data,
  organization: number,
  user: number,
  role: string,
  stores: number[],
  joinedAt: string,
): MembershipRow {
  const membership = data.members.insert({
    organization,
    user,
    role: roleNamed(data, organization, role),
    status: 'active',
    joined_at: joinedAt,
    last_day: null,
    ended_at: null,
    responsibilities: [],
    set_up: { ...noSetUp },
  });
  data.memberProfiles.insert({ membership: membership.id });
  for (const store of stores) data.storeMembers.insert({ store, membership: membership.id });
  noteEmployment({ data, now: joinedAt }, membership, 'joined');
  return membership;
}

/** The affiliate who is paid for a new organization: the one who referred its founder, else the owner of the code. */
export function referrerOf(data: Data, founder: number, code: string | undefined): number | null {
  const own = data.referralProfiles.find(({ user }) => user === founder);
  const wanted = code?.trim().toUpperCase();
  // The code is trimmed and upper-cased first, so " ab1 " finds "AB1". The founder's own code is
  // passed over.
  const named = wanted ? data.referralProfiles.find((row) => row.code === wanted && row !== own) : undefined;
  // An existing sponsor wins over the code.
  return own?.sponsor ?? named?.id ?? null;
}
