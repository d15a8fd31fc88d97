import { useRouter } from 'expo-router';
import { useRef } from 'react';
import { isActivatedAffiliate } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import type { ReferralProfile } from '@/records/affiliate';
import { useOnboardingStore } from './draft/onboarding-store';

/**
 * Leads from a set-up back to the user's affiliate account. Pages that load the affiliate profile pass it, because it
 * knows of an account that was activated on another phone.
 */
export function useReturnToAffiliateAccount(profile?: ReferralProfile) {
  const router = useRouter();
  const { user, setSignupIntent } = useLocalAuth();
  const { chooseDifferentSetup } = useOnboardingStore();
  /** An effect may call `returnToAffiliateAccount` again before the page has closed. */
  const hasLeft = useRef(false);
  const isActivated = isActivatedAffiliate(user, profile);

  /** Returns whether this call has opened the account. */
  const returnToAffiliateAccount = (): boolean => {
    if (hasLeft.current || !isActivated) return false;
    hasLeft.current = true;
    try {
      chooseDifferentSetup();
      setSignupIntent('affiliate');
      router.replace(APP_ROUTES.orgAffiliate);
      return true;
    } catch (error) {
      console.error('[onboarding] Affiliate navigation failed', error);
      setSignupIntent(null);
      hasLeft.current = false;
      return false;
    }
  };

  return { isActivatedAffiliate: isActivated, returnToAffiliateAccount };
}
