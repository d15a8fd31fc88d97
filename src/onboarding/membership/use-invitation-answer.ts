import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert } from 'react-native';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { useSiteContext } from '@/core/workspace/site-context';
import type { MembershipInvitation } from '@/records/invitation';
import { useOnboardingStore } from '../draft/onboarding-store';
import type { Acceptance } from './api';
import { getOrgName } from './invitation-texts';
import { useAcceptInvitation, useDeclineInvitation, usePendingInvitations } from './queries';

const reasonOf = (error: unknown) => (error instanceof Error ? error.message : '');

/** Joins an organization, or turns it down. Once it is joined, nothing may say that it failed. */
export function useInvitationAnswer(invitation: MembershipInvitation | undefined) {
  const router = useRouter();
  const navigation = useNavigation();
  const { refetchUser, clearSignupIntent } = useLocalAuth();
  const { setOrgId, setStoreId } = useSiteContext();
  const { reset } = useOnboardingStore();
  const { refetch } = usePendingInvitations({ enabled: false });
  const acceptance = useAcceptInvitation();
  const refusal = useDeclineInvitation();
  /** Joined, but the user's record could not be told of it yet. */
  const [joined, setJoined] = useState<Acceptance | null>(null);

  async function enter(joining: Acceptance) {
    const { org, organization, stores } = joining;
    // First, so that the user's record is asked for as it is in this organization.
    setOrgId((org ?? organization)?.id ?? null);
    const storeId = Array.isArray(stores) ? stores[0]?.id : undefined;
    if (storeId) setStoreId(storeId);
    const user = await refetchUser().catch(() => null);
    if (!user) {
      setJoined(joining);
      return false;
    }
    if (!storeId) setStoreId(user.current_store?.id ?? null);
    clearSignupIntent();
    reset();
    // Leads to the new member's set-up or, where none is owed, into the workspace. The app may have gone there by
    // itself, and opening that page a second time would undo what was ticked on it.
    if (navigation.isFocused()) router.replace(APP_ROUTES.appIndex);
    return true;
  }

  // Held after a success: a second tap would answer an invitation that is no longer open.
  const [accept, isAccepting] = useSingleAction(
    async () => {
      if (joined) return enter(joined);
      if (!invitation) return false;
      let joining: Acceptance;
      try {
        joining = (await acceptance.mutateAsync(invitation.id)) ?? {};
      } catch (error) {
        // Without a reply only the list can tell whether it was accepted.
        const { data = [] } = await refetch();
        const known = data.find(({ id }) => id === invitation.id);
        if (known?.status !== 'accepted') {
          Alert.alert('Cannot accept invitation', reasonOf(error) || 'Unable to accept invitation right now.');
          return false;
        }
        joining = known;
      }
      return enter(joining);
    },
    { hold: true },
  );

  const [refuse, isDeclining] = useSingleAction(async () => {
    if (!invitation) return;
    try {
      await refusal.mutateAsync(invitation.id);
      router.replace(APP_ROUTES.membershipInvitations);
    } catch (error) {
      Alert.alert('Cannot decline invitation', reasonOf(error) || 'Please try again.');
    }
  });

  const decline = () => {
    if (!invitation || isAccepting || isDeclining) return;
    Alert.alert('Decline invitation', `Decline invitation from ${getOrgName(invitation)}?`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Decline', style: 'destructive', onPress: () => void refuse() },
    ]);
  };

  return { accept, decline, isAccepting, isBusy: isAccepting || isDeclining, hasJoined: joined !== null };
}
