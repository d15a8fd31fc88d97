import { confirm } from '@/core/alerts/confirm';
import { useLocalAuth } from '@/core/session/auth-context';

const QUESTION = {
  title: 'Sign Out',
  message: 'Are you sure you want to sign out?',
  confirmLabel: 'Sign Out',
  destructive: true,
};

export function useAskToSignOut() {
  const { logout } = useLocalAuth();
  return async () => {
    if (await confirm(QUESTION)) await logout().catch(console.error);
  };
}
