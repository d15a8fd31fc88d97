import { isEmployeeFamilyRole, isOrgLeaderRole, isOwnerRole, isPartnerRole } from '@/core/permissions/roles';
import type { MembershipRole } from '@/records/user';

// These rules decide which actions the app offers. The backend checks each call itself.

type Named = { name: MembershipRole };

/** Members with these roles need a store. */
const STORE_ROLES = ['admin', 'employee', 'member'];

const canInviteRole = (role: MembershipRole) => Boolean(role) && !isOwnerRole(role);

export const invitationalRoles = <Role extends Named>(roles: Role[]) => roles.filter(({ name }) => canInviteRole(name));

/** The roles that a member can change to. */
export const assignableEmployeeFamilyRoles = <Role extends Named>(roles: Role[]) =>
  roles.filter(({ name }) => isEmployeeFamilyRole(name));

export const needsExplicitStoreAssignment = (role: MembershipRole) => STORE_ROLES.includes(role.toLowerCase());

/** Partners work in all stores, so they are assigned to none. */
export const selectedStoresForInviteRole = (role: MembershipRole, storeIds: number[] = []) =>
  isPartnerRole(role.toLowerCase()) ? [] : [...storeIds];

export interface MemberAction {
  /** For a member who was opened from a store's page: the permission to manage that store. */
  actorCanManageMembers: boolean;
  actorIsOwner: boolean;
  /** If given, it replaces `actorIsOwner`. */
  actorIsOrgLeader?: boolean;
  memberRole: MembershipRole;
  isSelf: boolean;
  /** The page from which the member was opened. */
  source: 'organization' | 'store';
}

export const canChangeMemberRole = (action: Pick<MemberAction, 'actorCanManageMembers' | 'memberRole'>) =>
  action.actorCanManageMembers && isEmployeeFamilyRole(action.memberRole);

export const canAssignMemberStores = canChangeMemberRole;

export const canSuspendOrganizationMember = (
  action: Pick<MemberAction, 'actorCanManageMembers' | 'memberRole' | 'isSelf'>,
) => action.actorCanManageMembers && !action.isSelf && canInviteRole(action.memberRole);

/** Partners leave only by mutual consent. From a store's page, a member is removed from that store only. */
export function canRemoveOrganizationMember(action: MemberAction): boolean {
  const { actorCanManageMembers, actorIsOwner, actorIsOrgLeader = actorIsOwner, memberRole, isSelf, source } = action;
  if (isSelf || isOrgLeaderRole(memberRole)) return false;
  return source === 'store' ? actorCanManageMembers : actorIsOrgLeader && isEmployeeFamilyRole(memberRole);
}

/** Owners transfer the organization, partners need the consent of the other leaders, and everyone else resigns. */
export type LeaveContract = 'owner-transfer' | 'partner-exit' | 'resignation';

export function leaveContractForRole(role: MembershipRole): LeaveContract {
  if (isOwnerRole(role)) return 'owner-transfer';
  return isPartnerRole(role) ? 'partner-exit' : 'resignation';
}

export const canReviewLeaveRequest = isOrgLeaderRole;

/** A partner's request without an answer expires after this many days. */
export const PARTNER_GOVERNANCE_EXPIRY_DAYS = 30;

export function partnerGovernanceExpiresAt(createdAt: string | Date): Date {
  const expiry = new Date(createdAt);
  expiry.setUTCDate(expiry.getUTCDate() + PARTNER_GOVERNANCE_EXPIRY_DAYS);
  return expiry;
}

export const isPartnerGovernanceExpired = (createdAt: string | Date, now = new Date()) =>
  partnerGovernanceExpiresAt(createdAt) <= now;
