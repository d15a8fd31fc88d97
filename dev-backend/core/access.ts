import type { MembershipRow, OrganizationRow, RoleRow } from '../organizations/rows';
import type { StoreRow } from '../stores/rows';
import type { Data } from './data';
import type { Permission } from './permissions';
import { denied, refusal } from './refusal';

/**
 * Who may make a call: anyone, a signed-in user, a member of the organization, its leaders (owner and partners), its
 * owner, or members with a permission. Of several permissions, one is enough.
 */
export type Access = 'public' | 'user' | 'member' | 'leader' | 'owner' | Permission | readonly Permission[];

/** What a user is and may do in an organization. */
export interface Standing {
  membership: MembershipRow;
  role: RoleRow;
  isLeader: boolean;
  /** The ids of the stores where the member works. Leaders work in all stores. */
  stores: number[];
}

const liveStatuses = ['active', 'resigning'];

export function isLive(membership: MembershipRow): boolean {
  return liveStatuses.includes(membership.status);
}

/** A user's active membership in an organization, else the latest one. */
export function membershipOf(data: Data, user: number, organization: number): MembershipRow | undefined {
  const own = data.members.filter((row) => row.user === user && row.organization === organization);
  return own.find(isLive) ?? own.at(-1);
}

/** The membership that keeps a user from joining a second time. A suspended member still has it. */
export function openMembership(data: Data, user: number | undefined, organization: number): MembershipRow | undefined {
  return data.members.where('organization', organization).find((row) => row.user === user && row.status !== 'inactive');
}

export function storesOf(data: Data, organization: number): StoreRow[] {
  return data.stores.filter((store) => store.organization === organization);
}

export function standingOf(data: Data, membership: MembershipRow): Standing {
  const role = data.roles.get(membership.role);
  if (!role) throw new Error(`Membership ${membership.id} has no role`);
  const isLeader = role.name === 'owner' || role.name === 'partner';
  const stores = isLeader
    ? storesOf(data, membership.organization).map((store) => store.id)
    : data.storeMembers.filter((row) => row.membership === membership.id).map((row) => row.store);
  return { membership, role, isLeader, stores };
}

/** The store in which a user works: the first of their stores until they choose one. */
export const currentStoreOf = (data: Data, user: number, { stores }: Standing) =>
  stores.find((store) => store === data.users.get(user)?.store) ?? stores[0];

export function grants(standing: Standing, permission: string): boolean {
  return standing.role.permissions.includes('*') || standing.role.permissions.includes(permission);
}

/** What the user may do in an organization. Refuses users who can't work there now. */
export function requireStanding(data: Data, user: number, organization: OrganizationRow): Standing {
  const membership = membershipOf(data, user, organization.id);
  if (!membership) throw refusal(403, 'You do not have permission to work in this organization.');
  if (!isLive(membership)) throw refusal(403, `Access denied: your membership is ${membership.status}.`);
  return standingOf(data, membership);
}

function isAllowed(access: Access, standing: Standing): boolean {
  if (access === 'member') return true;
  if (access === 'leader') return standing.isLeader;
  if (access === 'owner') return standing.role.name === 'owner';
  return [access].flat().some((permission) => grants(standing, permission));
}

export function requireAccess(access: Access, standing: Standing): void {
  if (!isAllowed(access, standing)) throw denied();
}
