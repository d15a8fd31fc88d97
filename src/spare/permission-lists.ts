import type { AuthUser } from '@/records/user';

export const getOrgPermissions = (user: AuthUser | null | undefined): string[] => user?.permissions ?? [];

export function getStorePermissions(user: AuthUser | null | undefined): string[] {
  const codes = user?.current_store?.permissions ?? user?.active_store?.permissions ?? user?.store_permissions ?? [];
  return Array.isArray(codes) ? codes : Object.values(codes).flat();
}

export const getAllPermissions = (user: AuthUser | null | undefined): string[] => [
  ...new Set([...getOrgPermissions(user), ...getStorePermissions(user)]),
];

/** Roles bring nothing of their own: the backend gives each its codes. */
export const DEFAULT_ROLE_PERMISSIONS: Record<string, string[]> = {};
