import { confirm } from '@/core/alerts/confirm';

const QUESTION = {
  title: 'Sign Out',
  message: 'Are you sure you want to sign out?',
  confirmLabel: 'Sign Out',
  destructive: true,
};

export async function askToSignOut(logout: () => Promise<void>) {
  if (await confirm(QUESTION)) await logout().catch(console.error);
}
