import type { AuthUser, MembershipRole, SignupIntent } from '@/records/user';
import { type PermissionKey, perms_map } from './permission-codes';
import { isEmployeeFamilyRole, isOrgLeaderRole, isOwnerRole, isPartnerRole, resolveUserRole } from './roles';

type StoreId = number | string | null | undefined;

export type PermissionEngine = {
  can: (permission: PermissionKey, storeId?: StoreId) => boolean;
  role: MembershipRole | undefined;
  hasRole: boolean;
  isOwner: boolean;
  isPartner: boolean;
  isOrgLead: boolean;
  isAdmin: boolean;
  isEmployee: boolean;
};

/** Answers what a user may do, by the permission codes in the user record. A role alone grants nothing. */
export function createPermissionEngine(
  user: AuthUser | null | undefined,
  intent?: SignupIntent | null,
): PermissionEngine {
  const own = user?.permissions ?? [];
  const organization = user?.current_org?.permissions ?? user?.active_org?.permissions ?? [];
  const byStore = user?.store_permissions ?? user?.current_store?.permissions ?? user?.active_store?.permissions ?? [];
  const currentStoreId = user?.current_store?.id ?? user?.active_store?.id;
  const codesIn = (storeId: StoreId) => (Array.isArray(byStore) ? byStore : (byStore[String(storeId ?? '')] ?? []));
  const inCurrentStore = codesIn(currentStoreId);
  const everywhere = new Set([...own, ...organization]);
  const holdsAll = everywhere.has('*') || inCurrentStore.includes('*');

  const can = (permission: PermissionKey, storeId?: StoreId) => {
    const code: string | undefined = perms_map[permission];
    if (holdsAll || (code && everywhere.has(code))) return true;
    const codes = storeId ? codesIn(storeId) : inCurrentStore;
    return codes.includes('*') || (code !== undefined && codes.includes(code));
  };

  const role = resolveUserRole(user, intent);
  const isOrgLead = isOrgLeaderRole(role);
  return {
    can,
    role,
    hasRole: Boolean(role),
    isOwner: isOwnerRole(role),
    isPartner: isPartnerRole(role),
    isOrgLead,
    isAdmin: !isOrgLead && can('manage_store'),
    isEmployee: isEmployeeFamilyRole(role),
  };
}
