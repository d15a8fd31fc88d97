import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Alert } from 'react-native';
import { clearPendingReferralCodes } from '@/affiliate/pending-referral';
import { useAlert } from '@/core/alerts/alert-context';
import { queryKeys } from '@/core/cache/query-keys';
import { isLocalUpload } from '@/core/formats/form-data';
import { isNetworkError } from '@/core/requests/api-error';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { isFileThere } from '@/device/picked-file';
import { orgApi } from '@/organizations/api';
import { useOrg } from '@/organizations/use-org';
import type { StoreRecord } from '@/records/store';
import type { UploadFile } from '@/records/upload';
import { storeApi } from '@/stores/api';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';
import { buildOwnerCompletePayload } from './owner-payload';
import { ownerStepHref } from './use-owner-step';

type Created = { orgId?: number; storeId?: number };

/** One thing to create, and the way to find it when no reply said whether it was. */
type Creation = {
  name: string;
  send: () => Promise<Created>;
  find: (name: string) => Promise<Created | undefined>;
};

const wholeBusiness = (owner: OwnerOnboardingDraft): Creation => ({
  name: owner.organization?.slug ?? '',
  send: async () => {
    const { organization, store } = await orgApi.completeOwnerOnboarding(buildOwnerCompletePayload(owner));
    return { orgId: organization?.id, storeId: store?.id };
  },
  find: async (slug) => {
    const own = (await orgApi.list()).find((organization) => organization.slug === slug);
    const storeId = own && (own.stores ?? (await orgApi.stores(own.id)))[0]?.id;
    return storeId ? { orgId: own.id, storeId } : undefined;
  },
});

const firstStore = ({ store = {} }: OwnerOnboardingDraft, orgId: number): Creation => ({
  name: store.name ?? '',
  send: async () => {
    const { is_primary: _choice, phone2, ...values } = store;
    const record: Partial<StoreRecord> = { ...values, phone2: phone2 || undefined, organization: orgId };
    return { orgId, storeId: (await storeApi.create(record)).id };
  },
  find: async (name) => {
    const own = (await orgApi.stores(orgId)).find((known) => known.name === name);
    return own && { orgId, storeId: own.id };
  },
});

/** Creates what the owner has described, once however often the button is pressed, and leads into it. */
export function useBusinessCreation() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const { setAlert } = useAlert();
  const { user, needsStore, refetchUser, clearSignupIntent } = useLocalAuth();
  const { state, updateOwner, reset } = useOnboardingStore();
  const { switchOrg } = useOrg();
  /** Created, but the user's record could not be told of it yet. */
  const [created, setCreated] = useState<Created | null>(null);
  const owner = state.owner ?? {};

  async function hasLostLogo(): Promise<boolean> {
    const logo = owner.organization?.logo;
    if (needsStore || !isLocalUpload(logo) || (await isFileThere(logo as UploadFile))) return false;
    updateOwner({ organization: { logo: null } });
    Alert.alert('Logo not found', 'The picture is no longer on this device. Please add it again, or skip the logo.', [
      { text: 'OK', onPress: () => router.navigate(ownerStepHref('org-logo')) },
    ]);
    return true;
  }

  async function createOnce({ name, send, find }: Creation): Promise<Created> {
    const known = owner.unanswered ? await find(owner.unanswered) : undefined;
    if (known) return known;
    updateOwner({ unanswered: name });
    try {
      return await send();
    } catch (error) {
      const made = isNetworkError(error) ? await find(name).catch(() => undefined) : undefined;
      if (made) return made;
      if (!isNetworkError(error)) updateOwner({ unanswered: undefined });
      throw error;
    }
  }

  /** From here on the business exists, and nothing may say that it failed. */
  async function enter(business: Created) {
    void queryClient.invalidateQueries({ queryKey: queryKeys.organization.list });
    await clearPendingReferralCodes(user?.id).catch(() => undefined);
    const hasSwitched =
      business.orgId !== undefined &&
      (await switchOrg(business.orgId, business.storeId).then(
        () => true,
        () => false,
      ));
    const record = await refetchUser().catch(() => null);
    if (!hasSwitched && !record?.current_org) {
      setCreated(business);
      return;
    }
    reset();
    clearSignupIntent();
    setAlert({ message: 'Your organization is ready.', variant: 'success' });
    router.replace(APP_ROUTES.appIndex);
  }

  const [finish, isFinishing] = useSingleAction(async () => {
    if (created) return enter(created);
    if (await hasLostLogo()) return;
    let business: Created;
    try {
      business = await createOnce(
        needsStore && user?.current_org ? firstStore(owner, user.current_org.id) : wholeBusiness(owner),
      );
    } catch (error) {
      const reason = error instanceof Error && error.message;
      setAlert({
        message: reason || 'Could not finish onboarding process. Please try again.',
        variant: 'error',
      });
      return;
    }
    await enter(business);
  });

  return { finish, isFinishing, isCreated: created !== null };
}
