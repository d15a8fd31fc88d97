import { useRouter } from 'expo-router';
import { useState } from 'react';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSignUp } from '@/device/sign-in-service';
import { NewAccountPage } from './new-account-page';
import { VerifyEmailPage } from './verify-email-page';

/** Creates an account in two steps: e-mail and password, then the e-mailed code. */
export function SignUpScreen() {
  const router = useRouter();
  const { login } = useLocalAuth();
  const kit = useSignUp();
  const [pendingEmail, setPendingEmail] = useState<string>();

  const attemptLogin = async (sessionId: string) => {
    await kit.setActive?.({ session: sessionId });
    await login(true);
    router.replace(APP_ROUTES.onboardingPath);
  };

  return pendingEmail === undefined ? (
    <NewAccountPage kit={kit} onCodeSent={setPendingEmail} />
  ) : (
    <VerifyEmailPage kit={kit} email={pendingEmail} attemptLogin={attemptLogin} />
  );
}
