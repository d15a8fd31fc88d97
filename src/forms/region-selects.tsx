/*
 * Shows two select fields as one controlled pair: each change hands the whole region to
 * `onChange`, and the caller passes it back as props. The towns come from `getCityList(state)`, so
 * a town kept after a change of state would belong to another list.
 */
import { getCityList, getStateList } from '@/core/tables/nigeria-states';
import { withStored } from './place-options';
import { SelectInput } from './select-input';

type Region = { state: string; city: string };

/** A state and a town in it, outside a set-up's steps. Another state empties the town. */
export function RegionSelects({ state, city, onChange }: Region & { onChange: (region: Region) => void }) {
  return (
    <>
      <SelectInput
        label="State"
        placeholder="Select state"
        border
        searchable
        options={() => withStored(getStateList(), state)}
        value={state}
        onChange={(code: string) => onChange({ state: code, city: code === state ? city : '' })}
      />
      <SelectInput
        label="City"
        placeholder="Select city"
        border
        searchable
        options={() => withStored(getCityList(state), city)}
        value={city}
        onChange={(town: string) => onChange({ state, city: town })}
      />
    </>
  );
}
