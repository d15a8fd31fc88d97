import { usePathname, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useOnboardingStore } from './draft/onboarding-store';
import { OnboardingPage } from './onboarding-page';
import { resumeHref } from './resume';

/** Continues an unfinished set-up, or lets the user choose one. */
export function OnboardingIndexScreen() {
  const router = useRouter();
  const isHere = usePathname().endsWith(APP_ROUTES.onboardingPath);
  const { user, signupIntent, needsStore } = useLocalAuth();
  const { state, isReady } = useOnboardingStore();

  // This page stays mounted below the help and account pages, where it must not redirect.
  const href =
    isReady && (isHere || signupIntent === 'affiliate')
      ? resumeHref({ user, signupIntent, needsStore, draft: state })
      : null;
  useEffect(() => {
    if (href) router.replace(href);
  }, [href, router]);

  return isReady ? <OnboardingPage /> : null;
}
