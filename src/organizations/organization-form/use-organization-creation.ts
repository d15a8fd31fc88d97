import { useState } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { isNoReply, readBeforeWrite } from '@/core/requests/api-error';
import { useLocalAuth } from '@/core/session/auth-context';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import { type StoreValues, toStoreRecord } from '@/stores/store-form/store-values';
import { useStore } from '@/stores/use-store';
import { orgApi } from '../api';
import { useOrg } from '../use-org';
import { type OrganizationValues, toOrganization } from './organization-values';

/**
 * Creates an organization and then its first store. If that fails halfway, the next press updates the new organization,
 * and creates the store if it is still missing.
 */
export function useOrganizationCreation() {
  const { user, hasOrganization } = useLocalAuth();
  const { saveOrg, organizations } = useOrg();
  const { saveStore } = useStore();
  const [created, setCreated] = useState<Organization>();
  /** Set after a creation without an answer: this organization may exist. */
  const [unansweredHandle, setUnansweredHandle] = useState<string>();

  async function createOrganization(values: OrganizationValues): Promise<Organization> {
    const organization = toOrganization(values);
    const code = await readPendingReferralCode(user?.id);
    const referral = referralFieldsForOrgSave(code, hasOrganization || organizations.length > 0);
    try {
      return await saveOrg({ ...defaultOwnerOnboardingState.organization, ...organization, ...referral });
    } catch (error) {
      if (!isNoReply(error)) throw error;
      setUnansweredHandle(organization.slug);
      const found = await orgApi.findByHandle(organization.slug).catch(() => undefined);
      if (!found) throw error;
      return found;
    }
  }

  async function create(values: OrganizationValues, store: StoreValues) {
    const existing = created ?? (unansweredHandle && (await readBeforeWrite(orgApi.findByHandle(unansweredHandle))));
    const { id: orgId } = existing
      ? await saveOrg({ ...toOrganization(values), id: existing.id })
      : await createOrganization(values);
    setCreated({ ...toOrganization(values), id: orgId });
    await clearPendingReferralCodes(user?.id).catch((error) => console.error('[organizations]', error));
    const [existingStore] = existing ? await readBeforeWrite(orgApi.stores(orgId)) : [];
    // This form has no fields for phone numbers.
    const record = { ...toStoreRecord(store, undefined, orgId), phone1: undefined, phone2: undefined };
    const { id: storeId } = existingStore ?? (await saveStore(record));
    return { orgId, storeId };
  }

  return { create, created };
}
