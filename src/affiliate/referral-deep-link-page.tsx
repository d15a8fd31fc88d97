/*
 * Takes the code out of the route, stores it in an effect and redirects as soon as the session has
 * loaded. The redirect doesn't wait for the storing, and a failure there is only logged.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { LoadingIndicator } from '@/design/states/loading-indicator';
import { captureFirstReferralCode } from './pending-referral';
import { normalizeReferralCode } from './referral-codes';

/** Stores the code of a referral link, then opens the app's start page. */
export function ReferralDeepLinkPage() {
  const { code } = useLocalSearchParams<{ code: string }>();
  const { isLoading, user, hasOrganization, joinerOnboardingRequired: isJoiner } = useLocalAuth();
  const userId = user?.id;
  // A link without a code gives an empty text, and the effect then stores nothing.
  const incoming = normalizeReferralCode(code);

  // Runs again when the session's details change, so a code first captured without a user id is
  // passed on once the id is known.
  useEffect(() => {
    if (!incoming) return;
    captureFirstReferralCode({ incoming, userId, hasOrganization, isJoiner }).catch((error) =>
      console.error('[affiliate] A referral code could not be kept', error),
    );
  }, [incoming, userId, hasOrganization, isJoiner]);

  return isLoading ? <LoadingIndicator loading /> : <Redirect href={APP_ROUTES.appIndex} />;
}
