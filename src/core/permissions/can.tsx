import type { ReactNode } from 'react';
import type { PermissionKey } from './permission-codes';
import { usePermissions } from './use-permissions';

interface CanProps {
  permission: PermissionKey;
  storeId?: number | string | null;
  children: ReactNode;
  fallback?: ReactNode;
}

/** Renders its children if the user has the permission. */
export function Can({ permission, storeId, children, fallback = null }: CanProps) {
  const { can } = usePermissions();
  return can(permission, storeId) ? children : fallback;
}
