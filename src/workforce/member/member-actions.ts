import type { PermissionEngine } from '@/core/permissions/permission-engine';
import {
  canAssignMemberStores,
  canChangeMemberRole,
  canRemoveOrganizationMember,
  canSuspendOrganizationMember,
  type MemberAction,
} from '../governance-rules';

/** The statuses from which a member can be suspended or restored. */
const CHANGEABLE = ['active', 'inactive', 'resigning', 'suspended'];

interface MemberView {
  viewer: Pick<PermissionEngine, 'can' | 'isOwner' | 'isOrgLead'>;
  source: MemberAction['source'];
  /** Set when the member was opened from a store page. */
  storeId?: number;
  memberRole: string;
  memberStatus?: string | null;
  isSelf: boolean;
}

/** The changes that a viewer can make to a member. */
export function memberActions({ viewer, source, storeId, memberRole, memberStatus, isSelf }: MemberView) {
  const mayManage = viewer.can('manage_org_members');
  const inOrganization: MemberAction = {
    actorCanManageMembers: mayManage,
    actorIsOwner: viewer.isOwner,
    actorIsOrgLeader: viewer.isOrgLead,
    memberRole,
    isSelf,
    source: 'organization',
  };
  const inStore: MemberAction = {
    ...inOrganization,
    actorCanManageMembers: viewer.can('manage_store', storeId),
    source: 'store',
  };
  const status = memberStatus?.toLowerCase() ?? '';
  const canSuspend = canSuspendOrganizationMember(inOrganization) && CHANGEABLE.includes(status);
  return {
    canEditStores: canAssignMemberStores(inOrganization),
    canChangeRole: canChangeMemberRole(inOrganization),
    canEditResponsibilities: mayManage,
    suspension: canSuspend && (status === 'suspended' ? ('restore' as const) : ('suspend' as const)),
    canRemoveFromStore: source === 'store' && canRemoveOrganizationMember(inStore),
    canRemoveFromOrganization: canRemoveOrganizationMember(inOrganization),
    canRequestPartnerRemoval: source === 'organization' && memberRole === 'partner' && !isSelf && mayManage,
  };
}

export type MemberActions = ReturnType<typeof memberActions>;
