import { orgApi } from '@/organizations/api';
import { storeApi } from '@/stores/api';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { buildOwnerCompletePayload } from './owner-payload';

/** The ids of a new business and its first store. */
export type Created = { orgId: number; storeId?: number };

/** Creates a business with its first store. For a business that only lacks a store, `orgId` is its id. */
export async function createBusiness(owner: OwnerOnboardingDraft, orgId?: number): Promise<Created> {
  if (!orgId) {
    const { organization, store } = await orgApi.completeOwnerOnboarding(buildOwnerCompletePayload(owner));
    return { orgId: organization.id, storeId: store?.id };
  }
  const { is_primary: _choice, phone2, address, ...store } = owner.store ?? {};
  const { state, city, street } = address ?? {};
  const { id } = await storeApi.create({
    about: '',
    ...store,
    address: { state, city, street },
    phone2: phone2 || undefined,
    organization: orgId,
  });
  return { orgId, storeId: id };
}

/** A request to create a business with this handle or, if `orgId` is given, only its first store. */
export type Creation = { handle?: string; orgId?: number };

/** Finds out whether a request without an answer was carried out. */
export async function findCreated({ handle = '', orgId }: Creation): Promise<Created | undefined> {
  const id = orgId ?? (await orgApi.findByHandle(handle))?.id;
  if (!id) return undefined;
  const [store] = await orgApi.stores(id);
  return store && { orgId: id, storeId: store.id };
}
