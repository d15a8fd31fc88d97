import { confirm } from '@/core/alerts/confirm';
import type { AuthContextValue } from '@/core/session/auth-context';
import { getOnboardingStore } from './draft/onboarding-store';

/**
 * Leads an affiliate to the invitations. They lie in the set-up, which is closed until the path of those who join is
 * chosen, and then begins with them.
 */
export async function askToJoin({ user, setSignupIntent }: Pick<AuthContextValue, 'user' | 'setSignupIntent'>) {
  const isSure = await confirm({
    title: 'Join a business',
    message:
      'You will be redirected to the membership invitations page where you will see your invitation. You will see your affiliate account in the business dashboard once you join a business',
    destructive: true,
  });
  if (!isSure) return;
  getOnboardingStore(user?.id).actions.setIntent('join');
  setSignupIntent('join');
}
