import { useQueryClient } from '@tanstack/react-query';
import { usePathname, useRouter } from 'expo-router';
import { useIsFocused } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useRef } from 'react';
import { Alert } from 'react-native';
import { isOlderThanNews } from '@/core/cache/stale-keys';
import { isEmployeeFamilyRole, resolveUserRole } from '@/core/permissions/roles';
import { isAffiliateOnlyAccount } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES, membershipInvitationsHref } from '@/core/routes/app-routes';
import { openLink } from '@/core/routes/go-to';
import { isInvitationInSetUp } from '@/core/routes/invitation-routes';
import { notificationHref } from '@/core/routes/notification-href';
import { isDeferredRoute, isJoinerSetupRoute, isPermissionSafeNotificationRoute } from '@/core/routes/route-rules';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/workspace/site-context';
import { askToJoin } from '@/onboarding/ask-to-set-up';

const isMembershipPath = (path: string) => path.includes('/onboarding/membership');

/** A new member can open the help during the onboarding, and come back. */
const isOpenToJoiner = (path: string) => isJoinerSetupRoute(path) || path === APP_ROUTES.onboardingHelp;

/** Opens tapped notifications, and redirects users from pages that they may not open. */
export function useAreaGuards() {
  const router = useRouter();
  const pathname = usePathname();
  const isInView = useIsFocused();
  const cache = useQueryClient();
  const session = useLocalAuth();
  const { lastNotificationRoute, lastNotificationParams, lastNotificationTapId } = useSiteContext();
  const { user, isLoggedIn, isAppLocked, hasOrganization, onboardingState, joinerOnboardingRequired } = session;

  const isAffiliateOnly = isAffiliateOnlyAccount({ hasOrganization, signupIntent: session.signupIntent, user });

  const handledTap = useRef<number | null>(null);
  const openTapped = useEffectEvent(() => {
    if (!lastNotificationTapId || !lastNotificationRoute || handledTap.current === lastNotificationTapId) return;
    handledTap.current = lastNotificationTapId;
    if (!isPermissionSafeNotificationRoute(lastNotificationRoute)) return;
    if (isAffiliateOnly && isInvitationInSetUp(lastNotificationRoute)) {
      void askToJoin(session);
      return;
    }
    void cache.invalidateQueries({ predicate: isOlderThanNews });
    // A notification without a page opens the inbox, where it can be read.
    openLink(notificationHref(lastNotificationRoute, lastNotificationParams) ?? APP_ROUTES.orgNotifications);
  });
  useEffect(() => {
    if (!isAppLocked && lastNotificationTapId) openTapped();
  }, [isAppLocked, lastNotificationTapId]);

  const hasLostMembership =
    isLoggedIn && isEmployeeFamilyRole(resolveUserRole(user, null)) && !hasOrganization && !isAffiliateOnly;

  const hasToldLoss = useRef(false);
  const leadBack = useEffectEvent(() => {
    if (onboardingState === 'blocked') {
      if (!isMembershipPath(pathname)) router.replace(membershipInvitationsHref('no-active-membership'));
    } else if (joinerOnboardingRequired && !isOpenToJoiner(pathname)) {
      router.replace(APP_ROUTES.membershipWelcome);
    } else if (isDeferredRoute(pathname)) {
      router.replace(APP_ROUTES.workspaceHome);
    }

    if (!hasLostMembership) hasToldLoss.current = false;
    if (!hasLostMembership || hasToldLoss.current || isMembershipPath(pathname)) return;
    hasToldLoss.current = true;
    Alert.alert(
      'No Active Membership',
      'Your organization access has ended. You will be redirected to invitations.',
      [{ text: 'OK', onPress: () => router.replace(membershipInvitationsHref('removed')) }],
      { cancelable: false },
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: these decide who may open which page
  useEffect(() => {
    if (!isAppLocked && isInView) leadBack();
  }, [isAppLocked, isInView, pathname, onboardingState, joinerOnboardingRequired, hasLostMembership]);
}
