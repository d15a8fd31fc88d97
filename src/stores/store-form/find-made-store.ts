import type { FindMade } from '@/old/create-once';
import { orgApi } from '@/organizations/api';
import type { StoreRecord } from '@/records/store';
import { type StoreValues, storeValues } from './store-values';

/** How a new store of a business is found again. */
export const findMadeStore = (orgId: number, country?: string | null): FindMade<StoreValues, StoreRecord> => ({
  form: `store of business ${orgId}`,
  look: {
    all: () => orgApi.stores(orgId),
    toValues: (made) => storeValues(made, country ?? ''),
    say: ({ name, address }) => [name, address?.street],
    isOnly: true,
  },
});
