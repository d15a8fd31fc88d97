import { userApi } from '@/core/session/user-api';
import { orgApi } from '@/organizations/api';
import type { StoreDraft } from '@/records/store';
import { storeApi } from '@/stores/api';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { buildOwnerCompletePayload } from './owner-payload';

/** What was created, as far as the backend said. */
export type Created = { orgId?: number; storeId?: number };

/** One thing to create, and what there is to do when an earlier try has created it already. */
type Creation = {
  /** What it is known by. */
  name: string;
  send: () => Promise<Created>;
  find: (name: string) => Promise<Created | undefined>;
  /** Brings the present answers into it. */
  amend: (made: Created) => Promise<unknown>;
};

/** What an earlier try has created. One that nobody waited for is given the time to arrive. */
export async function findEarlier(
  { find }: Creation,
  { name, until }: NonNullable<OwnerOnboardingDraft['unanswered']>,
): Promise<Created | undefined> {
  for (;;) {
    const made = await find(name);
    if (made || Date.now() > until) return made;
    await new Promise((resolve) => setTimeout(resolve, 1000));
  }
}

function storeRecord({ store = {} }: OwnerOnboardingDraft, organization: number): StoreDraft {
  const { is_primary: _choice, phone2, ...values } = store;
  return { ...values, phone2: phone2 || undefined, organization };
}

export function wholeBusiness(owner: OwnerOnboardingDraft, userId: number | undefined): Creation {
  const payload = buildOwnerCompletePayload(owner);
  return {
    name: owner.organization?.slug ?? '',
    send: async () => {
      const { organization, store } = await orgApi.completeOwnerOnboarding(payload);
      return { orgId: organization?.id, storeId: store?.id };
    },
    find: async (slug) => {
      const own = await orgApi.findByHandle(slug);
      const storeId = own && (own.stores ?? (await orgApi.stores(own.id)))[0]?.id;
      return storeId ? { orgId: own.id, storeId } : undefined;
    },
    amend: async ({ orgId = 0, storeId = 0 }) => {
      const { referrer_code: _code, referral_source: _source, ...identity } = payload.organization;
      await orgApi.update(orgId, { ...identity, logo: payload.organization_logo });
      await storeApi.update(storeId, storeRecord(owner, orgId));
      await userApi.update(userId ?? 0, payload.profile);
    },
  };
}

export function firstStore(owner: OwnerOnboardingDraft, orgId: number): Creation {
  const record = storeRecord(owner, orgId);
  return {
    name: record.name ?? '',
    send: async () => ({ orgId, storeId: (await storeApi.create(record)).id }),
    find: async (name) => {
      const own = (await orgApi.stores(orgId)).find((known) => known.name === name);
      return own && { orgId, storeId: own.id };
    },
    amend: async ({ storeId = 0 }) => storeApi.update(storeId, record),
  };
}
