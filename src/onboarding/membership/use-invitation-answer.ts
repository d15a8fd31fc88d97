import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { confirm } from '@/core/alerts/confirm';
import { reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { invitationRoutes } from '@/core/routes/invitation-routes';
import { leavePage } from '@/core/routes/leave-page';
import { isAtHome } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { useSiteContext } from '@/core/workspace/site-context';
import { useOrg } from '@/organizations/use-org';
import type { MembershipInvitation } from '@/records/invitation';
import { useOnboardingStore } from '../draft/onboarding-store';
import type { Acceptance } from './api';
import { getOrgName } from './invitation-texts';
import { useAcceptInvitation, useDeclineInvitation } from './queries';

/** Accepts or declines an invitation. Once it is accepted, no later failure is reported as "Cannot accept". */
export function useInvitationAnswer(invitation: MembershipInvitation | undefined) {
  const router = useRouter();
  const navigation = useNavigation();
  const { user, refetchUser, clearSignupIntent } = useLocalAuth();
  const { setOrgId, setStoreId } = useSiteContext();
  const { switchOrg } = useOrg();
  const { reset } = useOnboardingStore();
  const acceptance = useAcceptInvitation();
  const refusal = useDeclineInvitation();
  /** Joined, but the organization could not be opened yet. */
  const [joined, setJoined] = useState<Acceptance | null>(null);

  async function moveIn({ org, organization, stores }: Acceptance) {
    const orgId = (org ?? organization)?.id ?? null;
    const storeId = stores?.[0]?.id;
    if (isAtHome(user)) {
      if (orgId) await switchOrg(orgId, storeId);
      return;
    }
    // Before the reload, so that the user's record comes with the role in this organization.
    setOrgId(orgId);
    if (storeId) setStoreId(storeId);
    const { current_store } = await refetchUser();
    if (!storeId) setStoreId(current_store?.id ?? null);
  }

  async function enter(joining: Acceptance) {
    try {
      await moveIn(joining);
    } catch {
      setJoined(joining);
      return false;
    }
    clearSignupIntent();
    reset();
    // The session may have opened the member set-up already. A second one would lose its ticked box.
    if (navigation.isFocused()) router.replace(APP_ROUTES.appIndex);
    return true;
  }

  // The button stays locked after a success: a second tap would be refused with an alert.
  const [accept, isAccepting] = useSingleAction(
    async () => {
      if (joined) return enter(joined);
      if (!invitation) return false;
      let joining: Acceptance | null;
      try {
        joining = await acceptance.mutateAsync(invitation.id);
      } catch (error) {
        reportFailure(error, 'Unable to accept invitation right now.', 'Cannot accept invitation');
        return false;
      }
      return enter(joining ?? {});
    },
    { hold: true },
  );

  const [decline, isDeclining] = useSingleAction(async () => {
    if (!invitation || isAccepting) return;
    const isSure = await confirm({
      title: 'Decline invitation',
      message: `Decline invitation from ${getOrgName(invitation)}?`,
      confirmLabel: 'Decline',
      destructive: true,
    });
    if (!isSure) return;
    try {
      await refusal.mutateAsync(invitation.id);
    } catch (error) {
      reportFailure(error, 'Please try again.', 'Cannot decline invitation');
      return;
    }
    if (navigation.isFocused()) leavePage(invitationRoutes(user).list);
  });

  return { accept, decline, isAccepting, isBusy: isAccepting || isDeclining, hasJoined: joined !== null };
}
