import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { beforeSending, failureText, fieldProblems } from '@/core/requests/api-error';
import { useLocalAuth } from '@/core/session/auth-context';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import { type StoreValues, toStoreRecord } from '@/stores/store-form/store-values';
import { useStore } from '@/stores/use-store';
import { orgApi } from '../api';
import { useOrg } from '../use-org';
import { type OrganizationValues, toOrganization } from './organization-values';

type Draft = Partial<Organization>;

/** Nobody else works there yet, so what an earlier try has made simply becomes what was entered since. */
async function saveOne<Made extends { id: number }>(
  isRepeat: boolean,
  find: () => Promise<Made | undefined>,
  save: (id?: number) => Promise<Made>,
): Promise<Made> {
  const refuse = (error: unknown) => {
    throw beforeSending(error);
  };
  const earlier = isRepeat ? await find().catch(refuse) : undefined;
  return save(earlier?.id).catch(async (error) => {
    const late = await find().catch(() => undefined);
    if (!late) throw error;
    return save(late.id);
  });
}

/** Saves a new organization and then its first store, one of each however many tries it takes. */
export function useOrganizationCreation(onRefused: (problems: Record<string, string>) => void) {
  const cache = useQueryClient();
  const { user, hasOrganization } = useLocalAuth();
  const { saveOrg } = useOrg();
  const { saveStore } = useStore();

  /** The organization that still lacks its store: saved again, it is changed. */
  const made = useRef(0);
  /** Whatever it was called when it was sent. */
  const handles = useRef<Draft['slug'][]>([]);

  async function createOrg(draft: Draft, isFirst: boolean) {
    const code = await readPendingReferralCode(user?.id);
    const referral = referralFieldsForOrgSave(code, hasOrganization || !isFirst);
    const created = await saveOrg({ ...defaultOwnerOnboardingState.organization, ...draft, ...referral });
    await clearPendingReferralCodes(user?.id).catch((error) => console.error('[organizations]', error));
    return created;
  }

  /** One that was begun under a handle that this form has sent: while it has no store, nobody else works there. */
  async function findBegun(): Promise<Organization | undefined> {
    const own = await orgApi.findByHandle(...handles.current);
    const stores = await Promise.all(own.map(({ id }) => orgApi.stores(id)));
    return own.find((_, index) => stores[index]?.length === 0);
  }

  async function saveOneOrg(draft: Draft): Promise<Organization> {
    if (made.current) return saveOrg({ ...draft, id: made.current });
    const known = await cache.ensureQueryData({ queryKey: queryKeys.organization.list, queryFn: orgApi.list });
    const isRepeat = handles.current.length > 0;
    handles.current.push(draft.slug);
    return saveOne(isRepeat, findBegun, (id) =>
      id ? saveOrg({ ...draft, id }) : createOrg(draft, known.length === 0),
    );
  }

  return async (organization: OrganizationValues, store: StoreValues) => {
    const { id: orgId } = await saveOneOrg(toOrganization(organization)).catch((error) => {
      const problems = fieldProblems(error);
      if (Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });
    const findStore = async () => (await orgApi.stores(orgId))[0];
    const isRepeat = made.current !== 0;
    made.current = orgId;
    // The form asks for no numbers.
    const record = { ...toStoreRecord(store, undefined, orgId), phone1: undefined, phone2: undefined };
    const saveFirst = (id?: number) => saveStore({ ...record, id });
    const { id: storeId } = await saveOne(isRepeat, findStore, saveFirst).catch((error) => {
      reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      throw error;
    });
    made.current = 0;
    handles.current = [];
    return { orgId, storeId };
  };
}
