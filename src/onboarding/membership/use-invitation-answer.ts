import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { confirm } from '@/core/alerts/confirm';
import { reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { invitationRoutes } from '@/core/routes/invitation-routes';
import { leavePage } from '@/core/routes/leave-page';
import { worksInBusiness } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { useSingleAction } from '@/core/use-single-action';
import { useOrg } from '@/organizations/use-org';
import type { MembershipInvitation } from '@/records/invitation';
import { useOnboardingStore } from '../draft/onboarding-store';
import type { Acceptance } from './api';
import { getOrgName } from './invitation-texts';
import { useAcceptInvitation, useDeclineInvitation } from './queries';

/** Accepts or declines an invitation. A failure after the acceptance is not reported as "Cannot accept invitation". */
export function useInvitationAnswer(invitation: MembershipInvitation | undefined) {
  const router = useRouter();
  const navigation = useNavigation();
  const { user, refetchUser, clearSignupIntent } = useLocalAuth();
  const { setOrgId, setStoreId } = useSiteContext();
  const { switchOrg } = useOrg();
  const { reset } = useOnboardingStore();
  const acceptInvitation = useAcceptInvitation();
  const declineInvitation = useDeclineInvitation();
  /** Set if the user has joined, but the organization could not be opened. */
  const [joined, setJoined] = useState<Acceptance | null>(null);

  async function selectOrganization({ org, organization, stores }: Acceptance) {
    const orgId = (org ?? organization)?.id ?? null;
    const storeId = stores?.[0]?.id;
    if (worksInBusiness(user)) {
      if (orgId) await switchOrg(orgId, storeId);
      return;
    }
    // Set before the reload, so that the user's record has the role in this organization.
    setOrgId(orgId);
    if (storeId) setStoreId(storeId);
    const { current_store } = await refetchUser();
    if (!storeId) setStoreId(current_store?.id ?? null);
  }

  async function openOrganization(acceptance: Acceptance) {
    try {
      await selectOrganization(acceptance);
    } catch {
      setJoined(acceptance);
      return false;
    }
    clearSignupIntent();
    reset();
    // The session may have opened the member set-up already. Opening it again would clear its ticked box.
    if (navigation.isFocused()) router.replace(APP_ROUTES.appIndex);
    return true;
  }

  // The button stays locked after a success, because the backend would refuse a second acceptance.
  const [accept, isAccepting] = useSingleAction(
    async () => {
      if (joined) return openOrganization(joined);
      if (!invitation) return false;
      let acceptance: Acceptance | null;
      try {
        acceptance = await acceptInvitation.mutateAsync(invitation.id);
      } catch (error) {
        reportFailure(error, 'Unable to accept invitation right now.', 'Cannot accept invitation');
        return false;
      }
      return openOrganization(acceptance ?? {});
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
      await declineInvitation.mutateAsync(invitation.id);
    } catch (error) {
      reportFailure(error, 'Please try again.', 'Cannot decline invitation');
      return;
    }
    if (navigation.isFocused()) leavePage(invitationRoutes(user).list);
  });

  return { accept, decline, isAccepting, isBusy: isAccepting || isDeclining, hasJoined: joined !== null };
}
