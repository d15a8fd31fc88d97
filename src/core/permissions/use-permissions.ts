import { useLocalAuth } from '@/core/session/auth-context';
import { createPermissionEngine, type PermissionEngine } from './permission-engine';

export function usePermissions(): PermissionEngine {
  const { user, signupIntent } = useLocalAuth();
  return createPermissionEngine(user, signupIntent);
}
