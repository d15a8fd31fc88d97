import { useRouter } from 'expo-router';
import { useRef } from 'react';
import { isActivatedAffiliate } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import type { ReferralProfile } from '@/records/affiliate';
import { useOnboardingStore } from './draft/onboarding-store';

/**
 * Returns from a set-up to an existing affiliate account, once per visit. Pass the affiliate profile where it is loaded: an
 * account that was activated on another phone shows there first.
 */
export function useReturnToAffiliateAccount(profile?: ReferralProfile) {
  const router = useRouter();
  const { user, setSignupIntent } = useLocalAuth();
  const { chooseDifferentSetup } = useOnboardingStore();
  const hasLeft = useRef(false);
  const isActivated = isActivatedAffiliate(user, profile);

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
