import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { confirm } from '@/core/alerts/confirm';
import { LeftError, reportFailure } from '@/core/alerts/report-failure';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { invitationRoutes } from '@/core/routes/invitation-routes';
import { leavePage } from '@/core/routes/leave-page';
import { isAtHome } from '@/core/routes/start-up-routing';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { useSiteContext } from '@/core/workspace/site-context';
import { leaveAllFor } from '@/old/leave-question';
import { useCheckedChange } from '@/old/use-checked-change';
import { useOrg } from '@/organizations/use-org';
import type { MembershipInvitation } from '@/records/invitation';
import { useOnboardingStore } from '../draft/onboarding-store';
import type { Acceptance } from './api';
import { getOrgName } from './invitation-texts';
import { useAcceptInvitation, useDeclineInvitation, usePendingInvitations } from './queries';

const orgIdOf = ({ org, organization }: Acceptance) => (org ?? organization)?.id ?? null;

/** Joins an organization, or turns it down. Once it is joined, nothing may say that it failed. */
export function useInvitationAnswer(invitation: MembershipInvitation | undefined) {
  const router = useRouter();
  const navigation = useNavigation();
  const { user, refetchUser, clearSignupIntent } = useLocalAuth();
  const { setOrgId, setStoreId } = useSiteContext();
  const { switchOrg } = useOrg();
  const checked = useCheckedChange();
  const { reset } = useOnboardingStore();
  const { refetch } = usePendingInvitations({ enabled: false });
  const acceptance = useAcceptInvitation();
  const refusal = useDeclineInvitation();
  /** Joined, but the user's record could not be told of it yet. */
  const [joined, setJoined] = useState<Acceptance | null>(null);

  /** Without a reply only the list can tell what has become of an invitation. */
  const lookUp = async ({ id }: MembershipInvitation) => (await refetch()).data?.find((known) => known.id === id);

  async function moveIn(joining: Acceptance) {
    const orgId = orgIdOf(joining);
    const storeId = joining.stores?.[0]?.id;
    // The pages of another business are open: they have to leave it in one step, and stay if no other is named.
    if (isAtHome(user)) {
      if (orgId) await checked(switchOrg(orgId, storeId), (now) => now.current_org?.id === orgId);
      return;
    }
    // First, so that the user's record is asked for as it is in this organization.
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
    // Leads to the new member's set-up or, where none is owed, into the workspace. The app may have gone there by
    // itself, and opening that page a second time would undo what was ticked on it.
    if (navigation.isFocused()) router.replace(APP_ROUTES.appIndex);
    return true;
  }

  async function join() {
    if (joined) return enter(joined);
    if (!invitation) return false;
    let joining: Acceptance | null;
    try {
      joining = await acceptance.mutateAsync(invitation.id);
    } catch (error) {
      if (error instanceof LeftError) return false;
      const known = await lookUp(invitation);
      if (known?.status !== 'accepted') {
        reportFailure(error, 'Unable to accept invitation right now.', 'Cannot accept invitation');
        return false;
      }
      joining = known;
    }
    return enter(joining ?? {});
  }

  // Held after a success: a second tap would answer an invitation that is no longer open.
  const [accept, isAccepting] = useSingleAction(() => leaveAllFor(orgIdOf(joined ?? invitation ?? {}) ?? 0, join), {
    hold: true,
  });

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
      if (error instanceof LeftError) return;
      if ((await lookUp(invitation))?.status !== 'declined') {
        reportFailure(error, 'Please try again.', 'Cannot decline invitation');
        return;
      }
    }
    if (navigation.isFocused()) leavePage(invitationRoutes(user).list);
  });

  return { accept, decline, isAccepting, isBusy: isAccepting || isDeclining, hasJoined: joined !== null };
}
