import { useOrgInfo } from '@/organizations/use-org';
import type { SelectOption } from '@/records/option';

const ALL_STORES = 'org-wide';

/** The form's value for a record's store. The whole organization has a value too, since a choice is required. */
export const scopeOf = (store?: number | null) => (store ? String(store) : ALL_STORES);
export const storeOf = (scope: string) => (scope === ALL_STORES ? null : Number(scope));

/** Options: the whole organization under this label, and each store. */
export function useScopes(label: string): SelectOption[] {
  const { stores } = useOrgInfo();
  return [{ label, value: ALL_STORES }, ...stores.map(({ id, name }) => ({ label: name, value: String(id) }))];
}
