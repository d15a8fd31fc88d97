import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert } from 'react-native';
import { clearPendingReferralCodes } from '@/affiliate/pending-referral';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { isLocalUpload } from '@/core/formats/form-data';
import { isNoReply } from '@/core/requests/api-error';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { isFileThere } from '@/device/picked-file';
import { useOrg } from '@/organizations/use-org';
import { useOnboardingStore } from '../draft/onboarding-store';
import { type Created, type Creation, createBusiness, findCreated } from './creations';
import { ownerStepHref } from './use-owner-step';

const TRY_AGAIN = 'Could not finish onboarding process. Please try again.';

/** Creates the business from the owner's answers and opens it. */
export function useBusinessCreation() {
  const router = useRouter();
  const { showSnackbar } = useAlertOperations();
  const { user, needsStore, refetchUser } = useLocalAuth();
  const { state, updateOwner, reset } = useOnboardingStore();
  const { switchOrg } = useOrg();
  /** Set if the business exists, but could not be opened. The next press only opens it. */
  const [created, setCreated] = useState<Created | null>(null);
  /** Set if a request got no answer. The next press first looks for what it may have created. */
  const [unanswered, setUnanswered] = useState<Creation>();
  const owner = state.owner ?? {};

  /** The device may have deleted the picked file since the user answered that step. */
  async function isLogoLost(): Promise<boolean> {
    const logo = owner.organization?.logo;
    return !needsStore && isLocalUpload(logo) && !(await isFileThere(logo));
  }

  function askForLogoAgain() {
    updateOwner({ organization: { logo: null } });
    Alert.alert('Logo not found', 'Add the picture again, or skip the logo.', [
      { text: 'OK', onPress: () => goTo(ownerStepHref('org-logo')) },
    ]);
  }

  async function create(): Promise<Created> {
    const earlier = unanswered && (await findCreated(unanswered));
    if (earlier) return earlier;

    const creation = { handle: owner.organization?.slug, orgId: needsStore ? user?.current_org?.id : undefined };
    try {
      return await createBusiness(owner, creation.orgId);
    } catch (error) {
      if (!isNoReply(error)) {
        updateOwner({ refusedHandle: creation.handle });
        throw error;
      }
      setUnanswered(creation);
      const found = await findCreated(creation).catch(() => 'unknown' as const);
      // This error says that nobody knows whether the business exists.
      if (found === 'unknown') throw error;
      if (!found) throw new Error(TRY_AGAIN);
      return found;
    }
  }

  /** Makes the new business the current one. */
  async function enter({ orgId, storeId }: Created): Promise<boolean> {
    try {
      await switchOrg(orgId, storeId);
      return true;
    } catch {
      // The switch may have been made although its answer got lost.
      const reloaded = await refetchUser().catch(() => null);
      return Boolean(reloaded?.current_org);
    }
  }

  async function open(business: Created) {
    if (!(await enter(business))) {
      setCreated(business);
      return;
    }
    await clearPendingReferralCodes(user?.id).catch(() => undefined);
    reset();
    showSnackbar({ message: 'Your organization is ready.', variant: 'success' });
    router.replace(APP_ROUTES.appIndex);
  }

  const [finish, isFinishing] = useSingleAction(async () => {
    try {
      if (created) await open(created);
      else if (await isLogoLost()) askForLogoAgain();
      else await open(await create());
    } catch (error) {
      reportFailure(error, TRY_AGAIN);
    }
  });

  return { finish, isFinishing, isCreated: created !== null };
}
