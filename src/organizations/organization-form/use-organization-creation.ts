import { useState } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { emitManagedAlert } from '@/core/alerts/alert-bridge';
import { isTold, markTold, reportFailure } from '@/core/alerts/report-failure';
import { failureText, fieldProblems, isNoReply } from '@/core/requests/api-error';
import { useLocalAuth } from '@/core/session/auth-context';
import type { Ask } from '@/old/ask-here';
import { createOnce } from '@/old/create-once';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import { findMadeStore } from '@/stores/store-form/find-made-store';
import { type StoreValues, toStoreRecord } from '@/stores/store-form/store-values';
import { useStore } from '@/stores/use-store';
import { orgApi } from '../api';
import { useOrg } from '../use-org';
import { type OrganizationValues, toOrganization } from './organization-values';

const STORE_UNANSWERED = {
  title: 'The organization was created',
  message: 'No answer came for its first store. Press “Create” again: it is made only once.',
  variant: 'error',
  cooldownMs: 0,
} as const;

/** Saves a new organization and then its first store, one of each however many tries it takes. */
export function useOrganizationCreation(onRefused: (problems: Record<string, string>) => void) {
  const { user, hasOrganization } = useLocalAuth();
  const { saveOrg, ...known } = useOrg();
  const { saveStore } = useStore();
  /** An organization is there, and still lacks its store. */
  const [isBegun, setBegun] = useState(false);

  async function sendOrg(organization: Partial<Organization>) {
    const code = await readPendingReferralCode(user?.id);
    const referral = referralFieldsForOrgSave(code, hasOrganization || known.hasOrganization);
    const made = await saveOrg({ ...defaultOwnerOnboardingState.organization, ...organization, ...referral });
    await clearPendingReferralCodes(user?.id).catch((error) => console.error('[organizations]', error));
    return made;
  }

  const createOrg = (values: OrganizationValues, onMade: (made: Organization) => Promise<unknown>, ask: Ask) =>
    createOnce(
      {
        form: 'organization',
        // Entered anew, it has another handle: its own is taken by then.
        values: { name: values.name.trim() },
        look: {
          all: orgApi.list,
          by: ['name'],
          say: ({ name, email, currency }) => [name, email, currency],
          // Here its store is all that is missing. Entered anew, the same name may be another one.
          isOnly: isBegun,
        },
        create: () => sendOrg(toOrganization(values)),
        onMade,
      },
      ask,
    ).catch((error) => {
      const problems = fieldProblems(error);
      // What is told by now is about the store.
      if (isTold(error) || Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });

  const createStore = (values: StoreValues, orgId: number, ask: Ask) =>
    createOnce(
      {
        ...findMadeStore(orgId, values.address.country),
        values,
        // The form asks for no numbers.
        create: () => saveStore({ ...toStoreRecord(values, undefined, orgId), phone1: undefined, phone2: undefined }),
      },
      ask,
    ).catch((error) => {
      if (isTold(error)) throw error;
      if (isNoReply(error)) emitManagedAlert(STORE_UNANSWERED);
      else reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      markTold(error);
      throw error;
    });

  async function create(organization: OrganizationValues, store: StoreValues, ask: Ask) {
    let storeId = 0;
    const addStore = async ({ id }: Organization) => {
      setBegun(true);
      storeId = (await createStore(store, id, ask)).id;
    };
    const made = await createOrg(organization, addStore, ask);
    setBegun(false);
    return { orgId: made.id, storeId, name: made.name, isAsFirstSent: isTold(made) && !isBegun };
  }

  return { create, isBegun };
}
