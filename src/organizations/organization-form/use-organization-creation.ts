import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { failureText, fieldProblems } from '@/core/requests/api-error';
import { saveAsOne } from '@/core/requests/save-as-one';
import { useLocalAuth } from '@/core/session/auth-context';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import type { StoreDraft, StoreRecord } from '@/records/store';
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

  const [saveOne] = useState(() => {
    /** The user's organizations without this one. */
    let others: Organization[] = [];
    const handles = new Set<string | undefined>();
    const isNew = ({ id, slug }: Organization) => handles.has(slug) && !others.some((other) => other.id === id);

    async function save(draft: Draft) {
      if (!handles.size) {
        others = await cache.ensureQueryData({ queryKey: queryKeys.organization.list, queryFn: orgApi.list });
      }
      handles.add(draft.slug);
      if (draft.id) return saveOrg(draft);
      const code = await readPendingReferralCode(user?.id);
      const referral = referralFieldsForOrgSave(code, hasOrganization || others.length > 0);
      const made = await saveOrg({ ...defaultOwnerOnboardingState.organization, ...draft, ...referral });
      await clearPendingReferralCodes(user?.id).catch((error) => console.error('[organizations]', error));
      return made;
    }

    return {
      organization: saveAsOne<Draft, Organization>(save, async () => (await orgApi.list()).find(isNew)),
      store: saveAsOne<StoreDraft, StoreRecord>(
        saveStore,
        async ({ organization = 0 }) => (await orgApi.stores(organization))[0],
      ),
    };
  });

  return async (organization: OrganizationValues, store: StoreValues) => {
    const { id: orgId } = await saveOne.organization(toOrganization(organization)).catch((error) => {
      const problems = fieldProblems(error);
      if (Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });
    // The form asks for no numbers.
    const record = { ...toStoreRecord(store, undefined, orgId), phone1: undefined, phone2: undefined };
    const { id: storeId } = await saveOne.store(record).catch((error) => {
      reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      throw error;
    });
    return { orgId, storeId };
  };
}
