/*
 * Renders nothing; while mounted, it passes the link that opened the app and each later one on to
 * the referral store, or clears that store for users who join a business.
 */
import { useEffect } from 'react';
import { useLocalAuth } from '@/core/session/auth-context';
import { links } from '@/device/links';
import { captureFirstReferralCode, clearPendingReferralCodes } from './pending-referral';
import { parseReferralCodeFromUrl } from './referral-codes';

const logFailure = (error: unknown) => console.error('[affiliate] A referral code could not be kept', error);

/** Stores the referral code of each link that opens the app, for users without a business. */
export function ReferralCaptureListener() {
  const { user, hasOrganization, joinerOnboardingRequired } = useLocalAuth();
  const userId = user?.id;

  useEffect(() => {
    if (joinerOnboardingRequired) {
      clearPendingReferralCodes(userId).catch(logFailure);
      return;
    }
    if (hasOrganization) return;
    const capture = (link?: string | null) =>
      captureFirstReferralCode({ incoming: parseReferralCodeFromUrl(link), userId }).catch(logFailure);
    // The second argument handles only a failure to read the opening link, since `capture` catches
    // its own.
    links.opening().then(capture, logFailure);
    // React runs the returned function before the effect starts again, for example when `userId`
    // changes.
    return links.onIncoming(capture);
  }, [userId, hasOrganization, joinerOnboardingRequired]);

  return null;
}
