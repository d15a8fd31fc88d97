import { useOrgInfo } from '@/organizations/use-org';
import type { SelectOption } from '@/records/option';

const ALL_STORES = 'org-wide';

/** What a form holds for the store of a record: a choice has to be made, also for the whole organization. */
export const scopeOf = (store?: number | null) => (store ? String(store) : ALL_STORES);
export const storeOf = (scope: string) => (scope === ALL_STORES ? null : Number(scope));

/** The whole organization by this name, and each store where the user works. */
export function useScopes(label: string): SelectOption[] {
  const { stores } = useOrgInfo();
  return [{ label, value: ALL_STORES }, ...stores.map(({ id, name }) => ({ label: name, value: String(id) }))];
}
