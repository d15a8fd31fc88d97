import type { ReactNode } from 'react';
import type { PermissionKey } from './permission-codes';
import { usePermissions } from './use-permissions';

type Guarded = { children: ReactNode; fallback?: ReactNode };

/** Renders its children if the user has the permission. */
export function Can({
  permission,
  storeId,
  children,
  fallback = null,
}: Guarded & { permission: PermissionKey; storeId?: number | string | null }) {
  const { can } = usePermissions();
  return can(permission, storeId) ? children : fallback;
}

export function CanOrgLeader({ children, fallback = null }: Guarded) {
  const { isOrgLead } = usePermissions();
  return isOrgLead ? children : fallback;
}

export function CanEmployeeFamily({ children, fallback = null }: Guarded) {
  const { isEmployee } = usePermissions();
  return isEmployee ? children : fallback;
}
