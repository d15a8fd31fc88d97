/*
 * Reads the permission codes of a user for the organization and the store, and joins them without
 * duplicates. A missing user gives an empty list.
 */
import type { AuthUser, MembershipRole } from '@/records/user';

export const ORG_LEADER_ROLES: readonly MembershipRole[] = ['owner', 'partner'];

export const getOrgPermissions = (user: AuthUser | null | undefined): string[] => user?.permissions ?? [];

export function getStorePermissions(user: AuthUser | null | undefined): string[] {
  // The first source that is not null or undefined wins, even if it is empty.
  const codes = user?.current_store?.permissions ?? user?.active_store?.permissions ?? user?.store_permissions ?? [];
  // Codes grouped in an object become one list: `{ a: ['x'], b: ['y', 'z'] }` gives x, y, z.
  return Array.isArray(codes) ? codes : Object.values(codes).flat();
}

export const getAllPermissions = (user: AuthUser | null | undefined): string[] => [
  ...new Set([...getOrgPermissions(user), ...getStorePermissions(user)]),
];

/** Empty, because the backend sends the permissions of each role. */
export const DEFAULT_ROLE_PERMISSIONS: Record<string, string[]> = {};
