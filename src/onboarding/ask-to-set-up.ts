import { confirm, type Question } from '@/core/alerts/confirm';
import type { AuthContextValue } from '@/core/session/auth-context';
import { getOnboardingStore } from './draft/onboarding-store';

type Session = Pick<AuthContextValue, 'user' | 'setSignupIntent'>;

/** Starts a set-up for an affiliate who confirms the question. The new intent makes the app open the onboarding. */
async function askToSetUp(intent: 'owner' | 'join', question: Question, { user, setSignupIntent }: Session) {
  if (!(await confirm({ ...question, destructive: true }))) return;
  getOnboardingStore(user?.id).actions.setIntent(intent);
  setSignupIntent(intent);
}

export const askToManageBusiness = (session: Session) =>
  askToSetUp(
    'owner',
    {
      title: 'Manage your own business',
      message:
        'You will be redirected to the business onboarding page. Your affiliate account will be merged with the new business once you complete the onboarding',
    },
    session,
  );

export const askToJoin = (session: Session) =>
  askToSetUp(
    'join',
    {
      title: 'Join a business',
      message:
        'You will be redirected to the membership invitations page where you will see your invitation. You will see your affiliate account in the business dashboard once you join a business',
    },
    session,
  );
