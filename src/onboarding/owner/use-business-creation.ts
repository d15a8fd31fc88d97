import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { Alert } from 'react-native';
import { clearPendingReferralCodes } from '@/affiliate/pending-referral';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { isLocalUpload } from '@/core/formats/form-data';
import { isNoReply } from '@/core/requests/api-error';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { isFileThere } from '@/device/picked-file';
import { useOrg } from '@/organizations/use-org';
import { useOnboardingStore } from '../draft/onboarding-store';
import { type Created, createBusiness, findCreated } from './creations';
import { ownerStepHref } from './use-owner-step';

const TRY_AGAIN = 'Could not finish onboarding process. Please try again.';

/** Creates the business from the owner's answers and opens it. */
export function useBusinessCreation() {
  const router = useRouter();
  const { showSnackbar } = useAlertOperations();
  const { user, needsStore, refetchUser } = useLocalAuth();
  const { state, updateOwner, reset } = useOnboardingStore();
  const { switchOrg } = useOrg();
  /** Set if the business exists, but could not be opened. */
  const [created, setCreated] = useState<Created | null>(null);
  /** Looks for the business of an earlier request that got no answer. */
  const findEarlier = useRef<() => Promise<Created | undefined>>(undefined);
  const owner = state.owner ?? {};

  async function hasLostLogo(): Promise<boolean> {
    const logo = owner.organization?.logo;
    if (needsStore || !isLocalUpload(logo) || (await isFileThere(logo))) return false;
    updateOwner({ organization: { logo: null } });
    Alert.alert('Logo not found', 'Add the picture again, or skip the logo.', [
      { text: 'OK', onPress: () => router.navigate(ownerStepHref('org-logo')) },
    ]);
    return true;
  }

  async function create(): Promise<Created> {
    const earlier = await findEarlier.current?.();
    if (earlier) return earlier;

    const handle = owner.organization?.slug;
    const orgId = needsStore ? user?.current_org?.id : undefined;
    try {
      return await createBusiness(owner, orgId);
    } catch (error) {
      if (!isNoReply(error)) {
        updateOwner({ refusedHandle: handle });
        throw error;
      }
      findEarlier.current = () => findCreated(handle, orgId);
      const found = await findEarlier.current().catch(() => 'unknown' as const);
      if (found === 'unknown') throw error;
      if (found) return found;
      throw new Error(TRY_AGAIN);
    }
  }

  /** The business exists already, so a failure here must not read like a failed creation. */
  async function open(business: Created) {
    const { orgId, storeId } = business;
    const hasSwitched = await switchOrg(orgId, storeId).then(
      () => true,
      () => false,
    );
    if (!hasSwitched && !(await refetchUser().catch(() => null))?.current_org) {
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
      else if (!(await hasLostLogo())) await open(await create());
    } catch (error) {
      reportFailure(error, TRY_AGAIN);
    }
  });

  return { finish, isFinishing, isCreated: created !== null };
}
