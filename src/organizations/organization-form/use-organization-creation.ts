import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { clearPendingReferralCodes, readPendingReferralCode } from '@/affiliate/pending-referral';
import { referralFieldsForOrgSave } from '@/affiliate/referral-codes';
import { reportFailure } from '@/core/alerts/report-failure';
import { queryKeys } from '@/core/cache/query-keys';
import { beforeSending, failureText, fieldProblems, isNoReply } from '@/core/requests/api-error';
import { isUndone } from '@/core/requests/once/book-once';
import { makeIdempotencyKey } from '@/core/requests/once/idempotency-key';
import { openTry } from '@/core/requests/once/open-try';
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
/** The handles that were sent, and the organizations that were there before. */
type Tried = { known: number[]; slugs: string[] };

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

  /** Nobody else works there yet: what an earlier try has made becomes what was entered since, whatever its name was. */
  async function saveOneOrg(draft: Draft): Promise<Organization> {
    if (made.current) return saveOrg({ ...draft, id: made.current });
    const known = await cache.ensureQueryData({ queryKey: queryKeys.organization.list, queryFn: orgApi.list });
    const open = openTry({ what: null, thing: `organization of user ${user?.id}` });
    const earlier = (await open.find())?.before as Tried | undefined;
    const tried: Tried = {
      known: earlier?.known ?? known.map(({ id }) => id),
      slugs: [...(earlier?.slugs ?? []), draft.slug ?? ''],
    };
    const findMade = async () => {
      const found = await Promise.all([...new Set(tried.slugs)].map(orgApi.findByHandle));
      return found.flat().find(({ id }) => !tried.known.includes(id));
    };
    const change = async ({ id }: Organization) => {
      const changed = await saveOrg({ ...draft, id });
      await open.drop();
      return changed;
    };

    const there =
      earlier &&
      (await findMade().catch((error) => {
        throw beforeSending(error);
      }));
    if (there) return change(there);
    await open.hold(makeIdempotencyKey(), { before: tried });
    try {
      const created = await createOrg(draft, known.length === 0);
      await open.drop();
      return created;
    } catch (error) {
      const late = (earlier || isNoReply(error)) && (await findMade().catch(() => undefined));
      if (late) return change(late);
      if (isUndone(error, earlier !== undefined)) await open.drop();
      throw error;
    }
  }

  /** The same goes for its first store. */
  async function saveOneStore(draft: StoreDraft, orgId: number) {
    const [there] = await orgApi.stores(orgId);
    return saveStore({ ...draft, id: there?.id });
  }

  return async (organization: OrganizationValues, store: StoreValues) => {
    const { id: orgId } = await saveOneOrg(toOrganization(organization)).catch((error) => {
      const problems = fieldProblems(error);
      if (Object.keys(problems).length === 0) throw error;
      onRefused(problems);
      // The words alone: the store has fields of the same names.
      throw new Error(failureText(error, ''));
    });
    made.current = orgId;
    // The form asks for no numbers.
    const record = { ...toStoreRecord(store, undefined, orgId), phone1: undefined, phone2: undefined };
    const { id: storeId } = await saveOneStore(record, orgId).catch((error) => {
      reportFailure(error, 'Please try again.', 'The organization was created, but not its first store.');
      throw error;
    });
    made.current = 0;
    return { orgId, storeId };
  };
}
