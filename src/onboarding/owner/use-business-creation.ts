import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert } from 'react-native';
import { clearPendingReferralCodes } from '@/affiliate/pending-referral';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { isLocalUpload } from '@/core/formats/form-data';
import { isOwnerRole, resolveUserRole } from '@/core/permissions/roles';
import { isNoReply } from '@/core/requests/api-error';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { userApi } from '@/core/session/user-api';
import { useSingleAction } from '@/core/use-single-action';
import { isFileThere } from '@/device/picked-file';
import { holdUser, whileHere } from '@/old/caller';
import { useOrg } from '@/organizations/use-org';
import type { AuthUser } from '@/records/user';
import { useOnboardingStore } from '../draft/onboarding-store';
import { type Created, findEarlier, firstStore, wholeBusiness } from './creations';
import { ownerStepHref } from './use-owner-step';

/** How long a request may still be on its way after the app that sent it was closed. */
const ARRIVAL_MS = 10_000;
const TRY_AGAIN = 'Could not finish onboarding process. Please try again.';

/** Made by an earlier try, maybe from other answers than those that are there now. */
type Business = Created & { isOutdated?: boolean };

/** They may also have joined somebody else's meanwhile. */
const ownBusiness = (user: AuthUser | null) => (isOwnerRole(resolveUserRole(user)) ? user?.current_org : null);

const hasWorked = (action: Promise<unknown>) =>
  action.then(
    () => true,
    () => false,
  );

/** Creates what the owner has described, once however often the button is pressed, and leads into it. */
export function useBusinessCreation() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const { showSnackbar } = useAlertOperations();
  const { user, needsStore, refetchUser, clearSignupIntent } = useLocalAuth();
  const { state, updateOwner, reset } = useOnboardingStore();
  const { switchOrg } = useOrg();
  /** Created, but the user's record could not be told of it yet. */
  const [created, setCreated] = useState<Business | null>(null);
  const owner = state.owner ?? {};
  const creation =
    needsStore && user?.current_org ? firstStore(owner, user.current_org.id) : wholeBusiness(owner, user?.id);

  async function hasLostLogo(): Promise<boolean> {
    const logo = owner.organization?.logo;
    if (needsStore || !isLocalUpload(logo) || (await isFileThere(logo))) return false;
    updateOwner({ organization: { logo: null } });
    Alert.alert('Logo not found', 'The picture is no longer on this device. Please add it again, or skip the logo.', [
      { text: 'OK', onPress: () => router.navigate(ownerStepHref('org-logo')) },
    ]);
    return true;
  }

  async function createOnce(): Promise<Business> {
    const checkUser = holdUser();
    const { name, send, find } = creation;
    const { unanswered, organization, profile, store } = owner;
    const answers = JSON.stringify([organization, profile, store]);
    const isOutdated = unanswered !== undefined && unanswered.answers !== answers;
    const earlier = unanswered && (await findEarlier(creation, unanswered));
    if (earlier) return { ...earlier, isOutdated };
    // They may have finished on another phone, under another handle.
    const now = user?.current_org ? null : await userApi.current();
    const own = ownBusiness(now);
    if (own) return { orgId: own.id, storeId: now?.current_store?.id };

    checkUser();
    updateOwner({ unanswered: { name, until: Date.now() + ARRIVAL_MS, answers } });
    try {
      return await send();
    } catch (error) {
      const isRefused = !isNoReply(error);
      const canExist = !isRefused || unanswered !== undefined;
      // A handle may be refused because an earlier try has taken it after all, or the owner on another phone.
      const made = await find(name).catch(() => null);
      if (made) return { ...made, isOutdated };
      updateOwner({
        unanswered: canExist ? { name, until: 0, answers } : undefined,
        refusedHandle: isRefused ? owner.organization?.slug : undefined,
      });
      throw isRefused || made === null ? error : new Error(TRY_AGAIN);
    }
  }

  /** From here on the business exists, and nothing may say that it failed. */
  async function enter(business: Business) {
    const checkUser = holdUser();
    void queryClient.invalidateQueries({ queryKey: queryKeys.organization.list });
    await clearPendingReferralCodes(user?.id).catch(() => undefined);
    const { orgId, storeId, isOutdated } = business;
    const hasSwitched = orgId !== undefined && (await hasWorked(switchOrg(orgId, storeId)));
    const isUpToDate = !isOutdated || (hasSwitched && (await hasWorked(creation.amend(business))));
    const record = await refetchUser().catch(() => null);
    checkUser();
    if (!hasSwitched && !ownBusiness(record)) {
      setCreated(business);
      return;
    }
    reset();
    clearSignupIntent();
    const message = isUpToDate ? '' : ' Your last changes could not be saved.';
    showSnackbar({ message: `Your organization is ready.${message}`, variant: 'success' });
    router.replace(APP_ROUTES.appIndex);
  }

  async function createAndEnter() {
    if (created) return enter(created);
    if (!(await hasLostLogo())) await enter(await whileHere(createOnce));
  }

  const [finish, isFinishing] = useSingleAction(() =>
    createAndEnter().catch((error) => reportFailure(error, TRY_AGAIN)),
  );

  return { finish, isFinishing, isCreated: created !== null };
}
