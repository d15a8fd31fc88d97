import { SelectInput } from '@/forms/select-input';
import type { FieldBuilders } from '@/forms/use-app-form';
import { useOrgStores } from '@/organizations/queries';
import { needsExplicitStoreAssignment } from '../governance-rules';

const ONE_STORE = 'Employees can be assigned exactly one store.';

/** Employees and members work in exactly one store, admins in several. */
const worksInOneStore = (role: string) => needsExplicitStoreAssignment(role) && role !== 'admin';

interface StoresFieldProps {
  f: FieldBuilders<{ stores: number[] }>;
  orgId: number;
  role: string;
  /** Shown under the field for roles with several stores. */
  hint: string;
}

/** Chooses the stores in which a member works. */
export function StoresField({ f, orgId, role, hint }: StoresFieldProps) {
  const stores = useOrgStores(orgId);
  const isOne = worksInOneStore(role);
  const { value, onChange, error, errorMessage } = f.raw<number[]>('stores', {
    validate: (chosen) => {
      if (!chosen.length) return 'Select at least one store to continue.';
      return !isOne || chosen.length === 1 || ONE_STORE;
    },
  });
  const onlyStore = value.length === 1 ? value[0] : null;
  return (
    <SelectInput
      // Single and multiple choice keep different state, so a change between them makes a new field.
      key={String(isOne)}
      label="Assign stores"
      border
      isMultiple={!isOne}
      placeholder="Select stores"
      options={stores.data}
      query={stores}
      value={isOne ? onlyStore : value}
      onChange={(chosen: number | number[]) => onChange([chosen].flat())}
      helperText={isOne ? ONE_STORE : hint}
      error={error}
      errorMessage={errorMessage}
    />
  );
}
