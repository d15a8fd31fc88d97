import type { ActivityEntry } from '@/records/activity';
import type { MembershipInvitation } from '@/records/invitation';
import type { Organization, OrganizationMember, OrganizationRole } from '@/records/organization';
import type { ReceiptTemplate } from '@/records/receipt-template';
import { standingOf, storesOf } from '../core/access';
import type { Data } from '../core/data';
import { newestFirst } from '../core/lists';
import { saleRecord } from '../sales/records';
import type { SaleRow } from '../sales/rows';
import { storeRecord } from '../stores/records';
import { contact, person } from '../users/person';
import type { ActivityRow, InvitationRow, MembershipRow, OrganizationRow, ReceiptTemplateRow, RoleRow } from './rows';

export function organizationRecord(data: Data, row: OrganizationRow): Organization {
  return { ...row, stores: storesOf(data, row.id).map((store) => storeRecord(data, store)) };
}

export function roleRecord(data: Data, role: RoleRow): OrganizationRole {
  const isHeldBy = (row: MembershipRow) => row.role === role.id && row.status !== 'inactive';
  return { ...role, member_count: data.members.filter(isHeldBy).length };
}

export function responsibilitiesOf(data: Data, { responsibilities }: Pick<MembershipRow, 'responsibilities'>) {
  return responsibilities.flatMap((id) => data.responsibilities.get(id) ?? []);
}

export function templateRecord({ organization: _, ...template }: ReceiptTemplateRow): ReceiptTemplate {
  return template;
}

export function memberRecord(data: Data, membership: MembershipRow): OrganizationMember {
  const standing = standingOf(data, membership);
  const user = contact(data, membership.user);
  if (!user) throw new Error(`Membership ${membership.id} has no user`);
  return {
    id: data.memberProfiles.where('membership', membership.id)[0]?.id ?? 0,
    membership_id: membership.id,
    user,
    role: standing.role.name,
    status: membership.status,
    joined_at: membership.joined_at,
    assigned_stores: standing.isLeader ? [] : standing.stores.flatMap((id) => data.stores.get(id) ?? []),
    permissions: standing.role.permissions,
    responsibilities: responsibilitiesOf(data, membership),
  };
}

export function activityRecord(data: Data, row: ActivityRow): ActivityEntry {
  return { ...row, user: person(data, row.user) };
}

const shownOfLatest = 5;

/** The latest sales and activities for the profile of a store or a member. */
export const latestWork = (data: Data, sales: readonly SaleRow[], isShown: (activity: ActivityRow) => boolean) => ({
  recent_sales: sales.slice(0, shownOfLatest).map((sale) => saleRecord(data, sale)),
  recent_activities: newestFirst(data.activities.filter(isShown))
    .slice(0, shownOfLatest)
    .map((row) => activityRecord(data, row)),
});

export function invitationRecord(data: Data, row: InvitationRow): MembershipInvitation {
  const organization = data.organizations.get(row.organization);
  const named = { id: row.organization, name: organization?.name ?? '' };
  return {
    id: row.id,
    status: row.status,
    role: data.roles.get(row.role)?.name,
    org: named,
    organization_name: named.name,
    email: row.email,
    created_at: row.created_at,
    expires_at: row.expires_at,
    note: row.note,
    stores: row.stores.flatMap((id) => data.stores.get(id) ?? []),
    responsibilities: responsibilitiesOf(data, row),
    invited_by: person(data, row.invited_by),
  };
}
