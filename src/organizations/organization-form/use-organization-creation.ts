import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { failureText, fieldProblems } from '@/core/requests/api-error';
import { createOnce } from '@/core/requests/once/create-once';
import { useLocalAuth } from '@/core/session/auth-context';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import type { StoreDraft } from '@/records/store';
import { type StoreValues, toStoreRecord } from '@/stores/store-form/store-values';
import { useStore } from '@/stores/use-store';
import { orgApi } from '../api';
import { useOrg } from '../use-org';
import { type OrganizationValues, toOrganization } from './organization-values';

type Draft = Partial<Organization>;

/** Saves a new organization and then its first store, one of each however many tries it takes. */
export function useOrganizationCreation(onRefused: (problems: Record<string, string>) => void) {
  const cache = useQueryClient();
  const { user, hasOrganization } = useLocalAuth();
  const { saveOrg } = useOrg();
  const { saveStore } = useStore();

  /** The organization that still lacks its store: saved again, it is changed. */
  const made = useRef(0);

  async function createOrg(draft: Draft, isFirst: boolean) {
    const code = await readPendingReferralCode(user?.id);
    const referral = referralFieldsForOrgSave(code, hasOrganization || !isFirst);
    const created = await saveOrg({ ...defaultOwnerOnboardingState.organization, ...draft, ...referral });
    await clearPendingReferralCodes(user?.id).catch((error) => console.error('[organizations]', error));
    return created;
  }

  async function saveOneOrg(draft: Draft, entered: object): Promise<Organization> {
    if (made.current) return saveOrg({ ...draft, id: made.current });
    const known = await cache.ensureQueryData({ queryKey: queryKeys.organization.list, queryFn: orgApi.list });
    return createOnce({
      what: draft,
      form: 'organization',
      entered,
      create: () => createOrg(draft, known.length === 0),
      find: () => orgApi.findByHandle(draft.slug),
      known,
      change: ({ id }) => saveOrg({ ...draft, id }),
    });
  }

  function saveOneStore(draft: StoreDraft, orgId: number, entered: object) {
    return createOnce({
      what: draft,
      form: `first store of business ${orgId}`,
      entered,
      create: () => saveStore(draft),
      find: () => orgApi.stores(orgId),
      known: [],
      change: ({ id }) => saveStore({ ...draft, id }),
    });
  }

  return async (organization: OrganizationValues, store: StoreValues, entered: object) => {
    const { id: orgId } = await saveOneOrg(toOrganization(organization), entered).catch((error) => {
      const problems = fieldProblems(error);
      if (Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });
    made.current = orgId;
    // The form asks for no numbers.
    const record = { ...toStoreRecord(store, undefined, orgId), phone1: undefined, phone2: undefined };
    const { id: storeId } = await saveOneStore(record, orgId, entered).catch((error) => {
      reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      throw error;
    });
    made.current = 0;
    return { orgId, storeId };
  };
}
