import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { failureText, fieldProblems } from '@/core/requests/api-error';
import { createOnce } from '@/core/requests/create-once';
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

/** The first save makes the record; the later ones change it, also when the answer to the first was lost. */
function saveAsOne<Input extends { id?: number }, Made extends { id: number }>(
  save: (draft: Input) => Promise<Made>,
  find: (draft: Input) => Promise<Made | undefined>,
) {
  let id: number | undefined;
  const create = createOnce<Input, Made>({
    create: save,
    find: async (draft) => {
      const made = await find(draft);
      return made && save({ ...draft, id: made.id });
    },
  });
  return async (draft: Input): Promise<number> => {
    const made = await (id ? save({ ...draft, id }) : create(draft));
    id = made.id;
    return id;
  };
}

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
    const orgId = await saveOne.organization(toOrganization(organization)).catch((error) => {
      const problems = fieldProblems(error);
      if (Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });
    // The form asks for no numbers.
    const record = { ...toStoreRecord(store, undefined, orgId), phone1: undefined, phone2: undefined };
    const storeId = await saveOne.store(record).catch((error) => {
      reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      throw error;
    });
    return { orgId, storeId };
  };
}
