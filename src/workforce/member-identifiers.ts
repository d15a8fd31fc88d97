import type { OrganizationMember } from '@/records/organization';

type MemberRecord = Partial<Pick<OrganizationMember, 'id' | 'membership_id' | 'organization_member_id'>>;
type Source = 'organization' | 'store';

/** The two ids in the path of every organization call about a member. */
export interface MemberMutationTarget {
  orgId: number;
  membershipId: number;
}

function toPositiveId(value: unknown): number | undefined {
  const id = typeof value === 'string' || typeof value === 'number' ? Number(value) : 0;
  return Number.isFinite(id) && id > 0 ? id : undefined;
}

/** In a store's list, `id` is the store membership, which organization calls do not accept. */
export function resolveOrgMembershipId(member?: MemberRecord | null, { source }: { source?: Source } = {}) {
  return (
    toPositiveId(member?.organization_member_id) ??
    toPositiveId(member?.membership_id) ??
    (source === 'store' ? undefined : toPositiveId(member?.id))
  );
}

export function resolveMemberMutationTarget(of: {
  orgId: unknown;
  member?: MemberRecord | null;
  source?: Source;
}): MemberMutationTarget | undefined {
  const orgId = toPositiveId(of.orgId);
  const membershipId = resolveOrgMembershipId(of.member, of);
  return orgId && membershipId ? { orgId, membershipId } : undefined;
}
