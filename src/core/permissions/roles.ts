import type { ListedStore } from '@/records/store';
import type { AuthUser, MembershipRole, SignupIntent } from '@/records/user';

type User = AuthUser | null | undefined;
type Role = MembershipRole | null | undefined;

const INTENT_ROLES: Partial<Record<SignupIntent, MembershipRole>> = { owner: 'owner', join: 'employee' };

export const isOwnerRole = (role: Role) => role === 'owner';
export const isPartnerRole = (role: Role) => role === 'partner';
export const isOrgLeaderRole = (role: Role) => isOwnerRole(role) || isPartnerRole(role);
export const isEmployeeFamilyRole = (role: Role) => Boolean(role) && !isOrgLeaderRole(role);

/** Some records have the role's name in a nested record. */
export const roleName = (role?: MembershipRole | { name: MembershipRole } | null): MembershipRole =>
  (typeof role === 'string' ? role : role?.name) ?? '';

/** The role from the user record, else the role that belongs to the path chosen at sign-up. */
export function resolveUserRole(user: User, intent?: SignupIntent | null): MembershipRole | undefined {
  return user?.role || user?.current_org?.role || (intent ? INTENT_ROLES[intent] : undefined);
}

/** The stores that the user may work in: all of them for a leader, else the assigned ones. */
export function getAccessibleStores(user: User): ListedStore[] {
  const stores = user?.current_org?.stores ?? [];
  if (isOrgLeaderRole(resolveUserRole(user))) return stores;
  const assigned = user?.assigned_stores?.length ? user.assigned_stores : (user?.current_org?.assigned_stores ?? []);
  const ids = new Set(assigned.map((store) => store.id));
  const known = stores.filter((store) => ids.has(store.id));
  return known.length ? known : assigned;
}

export function canAccessStore(user: User, storeId: number | null | undefined): boolean {
  return getAccessibleStores(user).some((store) => store.id === storeId);
}
