import { useState } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { reportFailure } from '@/core/alerts/report-failure';
import { failureText, fieldProblems } from '@/core/requests/api-error';
import { createOnce } from '@/core/requests/once/create-once';
import { useLocalAuth } from '@/core/session/auth-context';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import { findMadeStore } from '@/stores/store-form/find-made-store';
import { type StoreValues, toStoreRecord } from '@/stores/store-form/store-values';
import { useStore } from '@/stores/use-store';
import { orgApi } from '../api';
import { useOrg } from '../use-org';
import { type OrganizationValues, toOrganization } from './organization-values';

/** Saves a new organization and then its first store, one of each however many tries it takes. */
export function useOrganizationCreation(onRefused: (problems: Record<string, string>) => void) {
  const { user, hasOrganization } = useLocalAuth();
  const { saveOrg, ...known } = useOrg();
  const { saveStore } = useStore();
  /** The organization that still lacks its store. */
  const [begun, setBegun] = useState<number>();

  async function sendOrg(organization: Partial<Organization>) {
    const code = await readPendingReferralCode(user?.id);
    const referral = referralFieldsForOrgSave(code, hasOrganization || known.hasOrganization);
    const made = await saveOrg({ ...defaultOwnerOnboardingState.organization, ...organization, ...referral });
    await clearPendingReferralCodes(user?.id).catch((error) => console.error('[organizations]', error));
    return made;
  }

  const createOrg = ({ name, ...others }: ReturnType<typeof toOrganization>) =>
    createOnce({
      form: 'organization',
      // Entered anew, it has another handle: its own is taken by then.
      values: { name },
      look: { all: orgApi.list, by: ['name'], say: (made) => [made.name], isOnly: true },
      create: () => sendOrg({ name, ...others }),
    }).catch((error) => {
      const problems = fieldProblems(error);
      if (Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });

  const createStore = (values: StoreValues, orgId: number) =>
    createOnce({
      ...findMadeStore(orgId, values.address.country),
      values,
      // The form asks for no numbers.
      create: () => saveStore({ ...toStoreRecord(values, undefined, orgId), phone1: undefined, phone2: undefined }),
    }).catch((error) => {
      reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      throw error;
    });

  async function create(organization: OrganizationValues, store: StoreValues) {
    const orgId = begun ?? (await createOrg(toOrganization(organization))).id;
    setBegun(orgId);
    const { id: storeId } = await createStore(store, orgId);
    setBegun(undefined);
    return { orgId, storeId };
  }

  return { create, isBegun: begun !== undefined };
}
